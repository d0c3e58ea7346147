#include "engine/net/Network.h"

#include "engine/base/Files.h"
#include "engine/base/Uri.h"
#include "engine/net/Transfer.h"

#include <algorithm>
#include <curl/curl.h>
#include <mutex>
#include <thread>

namespace engine {

namespace {

template<auto Free> struct FreeBy {
    void operator()(auto* memory) const { Free(memory); }
};
template<class T, auto Free> using Owned = std::unique_ptr<T, FreeBy<Free>>;

/// A transfer with its handle in curl.
class Connection {
public:
    explicit Connection(std::shared_ptr<HttpTransfer> transfer);

    CURL* Handle() const { return handle.get(); }
    bool IsCancelled() const { return transfer->isCancelled; }
    void Finish(CURLcode code);

private:
    template<class T> void Set(CURLoption option, T value) { curl_easy_setopt(handle.get(), option, value); }
    void SetAddress();
    void SetContent();
    void SetHeaders();
    void SetForm();
    size_t Receive(std::string_view bytes);
    bool Store(std::string_view bytes);

    static size_t OnBytes(char* bytes, size_t size, size_t count, void* self);
    static int OnProgress(void* self, curl_off_t total, curl_off_t now, curl_off_t upTotal, curl_off_t upNow);
    static int OnConnected(void* self, char* remoteAddress, char* localAddress, int remotePort, int localPort);

    std::shared_ptr<HttpTransfer> transfer;
    std::shared_ptr<FileReplacement> file;
    std::string problem; ///< an error on our own side
    int64_t received = 0;
    Owned<curl_slist, curl_slist_free_all> headers;
    Owned<CURL, curl_easy_cleanup> handle{curl_easy_init()};
    Owned<curl_mime, curl_mime_free> form; ///< must be destroyed before the handle
};

Connection::Connection(std::shared_ptr<HttpTransfer> shared) : transfer(std::move(shared))
{
    const HttpRequest& request = transfer->request;
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L); // otherwise cancelling waits for the name server
    Set(CURLOPT_CONNECTTIMEOUT, long(request.connectSeconds));
    Set(CURLOPT_LOW_SPEED_TIME, long(request.stallSeconds));
    Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    Set(CURLOPT_MAXFILESIZE_LARGE, curl_off_t(request.mostBytes));
    Set(CURLOPT_WRITEFUNCTION, &OnBytes);
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_NOPROGRESS, 0L);
    Set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
    Set(CURLOPT_XFERINFODATA, this);
    SetAddress();
    SetContent();
    SetHeaders();
}

void Connection::SetAddress()
{
    const bool isSecure = transfer->request.url.starts_with("https:");
    Set(CURLOPT_URL, transfer->request.url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, 10L);
    Set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
    Set(CURLOPT_PREREQFUNCTION, &OnConnected);
    Set(CURLOPT_PREREQDATA, this);
    if (!isSecure)
        Set(CURLOPT_NOPROXY, "*"); // without a proxy, OnConnected sees the address of the server itself
    if (!transfer->certificates.empty()) {
        Set(CURLOPT_CAINFO, transfer->certificates.c_str());
        Set(CURLOPT_CAPATH, static_cast<const char*>(nullptr));
    }
}

void Connection::SetContent()
{
    const HttpRequest& request = transfer->request;
    std::string_view usual = "GET";
    if (!request.form.empty()) {
        SetForm();
        usual = "POST";
    } else if (!request.body.empty() || request.method == "POST" || request.method == "PUT") {
        Set(CURLOPT_POST, 1L);
        Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        Set(CURLOPT_POSTFIELDS, request.body.data());
        usual = "POST";
    } else if (request.method == "HEAD") {
        Set(CURLOPT_NOBODY, 1L);
        usual = "HEAD";
    }
    // Set only if necessary, because such a method would also be used after a redirection.
    if (request.method != usual)
        Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
}

void Connection::SetForm()
{
    form.reset(curl_mime_init(handle.get()));
    for (const HttpFormPart& each : transfer->request.form) {
        curl_mimepart* part = curl_mime_addpart(form.get());
        curl_mime_name(part, each.name.c_str());
        curl_mime_data(part, each.bytes.data(), each.bytes.size());
        if (!each.fileName.empty())
            curl_mime_filename(part, each.fileName.c_str());
        if (!each.type.empty())
            curl_mime_type(part, each.type.c_str());
    }
    Set(CURLOPT_MIMEPOST, form.get());
}

void Connection::SetHeaders()
{
    auto add = [this](const std::string& line) {
        curl_slist* longer = curl_slist_append(headers.get(), line.c_str());
        (void)headers.release();
        headers.reset(longer);
    };
    // An empty value keeps curl from adding these headers by itself. If the request has headers of the same name, they
    // are still sent.
    add("Expect:");
    if (form == nullptr)
        add("Content-Type:");
    for (const HttpHeader& header : transfer->request.headers)
        add(header.name + (header.value.empty() ? ";" : ": " + header.value));
    Set(CURLOPT_HTTPHEADER, headers.get());
}

size_t Connection::OnBytes(char* bytes, size_t size, size_t count, void* self)
{
    return static_cast<Connection*>(self)->Receive({bytes, size * count});
}

size_t Connection::Receive(std::string_view bytes)
{
    received += int64_t(bytes.size());
    if (received > transfer->request.mostBytes)
        problem = "the answer is too large";
    else if (Store(bytes))
        return bytes.size();
    return 0; // ends the transfer
}

/// Writes a successful answer to the request's file. The text of an error stays in memory, so that it never replaces
/// the file.
bool Connection::Store(std::string_view bytes)
{
    long status = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
    if (transfer->request.file.empty() || status >= 400) {
        transfer->bytes += bytes;
        return true;
    }
    if (!file)
        file = std::make_shared<FileReplacement>(transfer->request.file);
    Outcome written = file->Write(bytes);
    if (!written)
        problem = written.Message();
    return bool(written);
}

int Connection::OnProgress(void* self, curl_off_t total, curl_off_t now, curl_off_t upTotal, curl_off_t upNow)
{
    HttpTransfer& transfer = *static_cast<Connection*>(self)->transfer;
    auto share = [](curl_off_t part, curl_off_t whole) { return whole > 0 ? float(part) / float(whole) : 0; };
    float progress = upTotal > 0 ? (share(upNow, upTotal) + share(now, total)) / 2 : share(now, total);
    transfer.progress = std::clamp(progress, transfer.progress.load(), 1.0f);
    return transfer.isCancelled;
}

/// Returns true if the request has headers that only its own server may get, such as a token.
bool HasPrivateHeaders(const HttpRequest& request)
{
    return std::ranges::any_of(request.headers, [](const HttpHeader& header) {
        return header.name != "Content-Type" && !header.value.empty();
    });
}

bool HaveSameOrigin(std::string_view one, std::string_view other)
{
    const std::optional<Uri> first = Uri::Parse(one), second = Uri::Parse(other);
    return first && second && first->Origin() == second->Origin();
}

/// Called before anything is sent, also after a redirection. Without encryption, allows only connections to this
/// machine.
int Connection::OnConnected(void* self, char* remoteAddress, char*, int, int)
{
    auto& connection = *static_cast<Connection*>(self);
    const char* url = "";
    curl_easy_getinfo(connection.handle.get(), CURLINFO_EFFECTIVE_URL, &url);
    const HttpRequest& request = connection.transfer->request;
    if (!std::string_view(url).starts_with("https:") && !IsLoopback(remoteAddress))
        connection.problem = "the server leads to an address without HTTPS";
    else if (HasPrivateHeaders(request) && !HaveSameOrigin(url, request.url))
        connection.problem = "the server leads to another server, which must not get the request's headers";
    return connection.problem.empty() ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

void Connection::Finish(CURLcode code)
{
    long status = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
    transfer->status = int(status);
    if (code != CURLE_OK) {
        file.reset();
        // The short message, because curl's longer ones name the server.
        transfer->Fail(HttpResult::NoConnection, problem.empty() ? curl_easy_strerror(code) : problem);
    } else if (status >= 400) {
        transfer->Fail(HttpResult::ErrorStatus, "the server answered with the status " + std::to_string(status));
    } else {
        transfer->result = HttpResult::Success;
        if (!transfer->request.file.empty() && !file) // an empty answer
            file = std::make_shared<FileReplacement>(transfer->request.file);
    }
    FinishTransfer(transfer, std::move(file));
}

} // namespace

struct Network::Loop {
    Owned<CURLM, curl_multi_cleanup> multi{curl_multi_init()};
    std::mutex lock;
    std::vector<std::shared_ptr<HttpTransfer>> added;
    bool isClosing = false;
    std::vector<std::unique_ptr<Connection>> active; ///< only used by the thread
    std::thread thread;

    Loop()
    {
        curl_multi_setopt(multi.get(), CURLMOPT_MAX_HOST_CONNECTIONS, 16L);
        thread = std::thread([this] { Run(); });
    }

    void Run()
    {
        constexpr int LongestPause = 60'000; // milliseconds; each change wakes the thread earlier
        while (TakeAdded()) {
            int running = 0;
            curl_multi_perform(multi.get(), &running);
            FinishEnded();
            std::erase_if(active, [this](const auto& each) { return each->IsCancelled() && Detach(*each); });
            curl_multi_poll(multi.get(), nullptr, 0, LongestPause, nullptr);
        }
        for (const auto& each : active)
            Detach(*each);
        active.clear();
    }

    /// Returns false if the program is ending.
    bool TakeAdded()
    {
        std::vector<std::shared_ptr<HttpTransfer>> taken;
        {
            std::lock_guard guard(lock);
            taken.swap(added);
            if (isClosing)
                return false;
        }
        for (auto& transfer : taken) {
            active.push_back(std::make_unique<Connection>(std::move(transfer)));
            curl_multi_add_handle(multi.get(), active.back()->Handle());
        }
        return true;
    }

    void FinishEnded()
    {
        int left = 0;
        while (CURLMsg* message = curl_multi_info_read(multi.get(), &left)) {
            if (message->msg != CURLMSG_DONE)
                continue;
            CURLcode code = message->data.result; // copied, because the message is invalid after the next call
            auto ended = std::ranges::find(active, message->easy_handle, [](auto& each) { return each->Handle(); });
            Detach(**ended);
            (*ended)->Finish(code);
            active.erase(ended);
        }
    }

    bool Detach(const Connection& connection)
    {
        return curl_multi_remove_handle(multi.get(), connection.Handle()) == CURLM_OK;
    }
};

Network& Network::Get()
{
    // Never destroyed, only closed, because static objects that are destroyed later may still hold requests.
    static Network& network = *new Network;
    static const struct Closer {
        ~Closer() { network.Close(); }
    } closer;
    return network;
}

Network::Network()
{
    // The workers process the answers, so they must be created before this thread and destroyed after it.
    (void)RunInBackground([]() -> Outcome { return Done{}; });
    curl_global_init(CURL_GLOBAL_DEFAULT);
    loop = std::make_unique<Loop>();
}

void Network::Close()
{
    {
        std::lock_guard guard(loop->lock);
        loop->isClosing = true;
    }
    Wake();
    loop->thread.join();
}

void Network::Add(std::shared_ptr<HttpTransfer> transfer)
{
    {
        std::lock_guard guard(loop->lock);
        loop->added.push_back(std::move(transfer));
    }
    Wake();
}

void Network::Wake() { curl_multi_wakeup(loop->multi.get()); }

} // namespace engine
