#include "engine/net/Http.h"

#include "engine/base/Files.h"
#include "engine/base/Uri.h"
#include "engine/net/Network.h"
#include "engine/net/Transfer.h"

#include <algorithm>
#include <fmt/format.h>

namespace engine {

namespace {

std::string trustedCertificates;

bool IsLocal(std::string_view url) { return url.starts_with("file:") || url.starts_with("jar:file:"); }

/// Returns false if the text contains a line end, because it would begin another header, or another control character.
bool IsOneLine(std::string_view text)
{
    return std::ranges::none_of(text, [](unsigned char c) { return c < ' ' && c != '\t'; });
}

bool HasCleanLines(const HttpRequest& request)
{
    auto isClean = [](const HttpHeader& header) {
        return !header.name.empty() && header.name.find_first_of(": ") == std::string::npos && IsOneLine(header.name) &&
               IsOneLine(header.value);
    };
    return !request.method.empty() &&
           std::ranges::all_of(request.method, [](char c) { return c >= 'A' && c <= 'Z'; }) &&
           std::ranges::all_of(request.headers, isClean);
}

/// Returns the address in the form that is sent, or the reason why the request is refused.
Result<std::string> CheckAddress(const HttpRequest& request)
{
    std::optional<Uri> uri = Uri::Parse(request.url);
    if (!uri || !uri->IsWeb())
        return Error{"this is no web address"};
    if (uri->scheme == "http" && !IsLoopback(uri->host))
        return Error{"only HTTPS is allowed"};
    if (!HasCleanLines(request))
        return Error{"the method or a header holds a character that must not be sent"};
    uri->fragment.reset();
    return uri->Text();
}

void ReadLocal(HttpTransfer& transfer)
{
    Result<std::string> path = LocalPath(transfer.request.url);
    Result<int64_t> length = path ? FileLength(*path) : Error{path.Message()};
    if (!length)
        return transfer.Fail(HttpResult::NoConnection, length.Message());
    if (*length > transfer.request.mostBytes)
        return transfer.Fail(HttpResult::NoConnection, "the file is too large");
    Result<std::string> bytes = ReadFile(*path);
    if (!bytes)
        return transfer.Fail(HttpResult::NoConnection, bytes.Message());
    transfer.result = HttpResult::Success;
    transfer.bytes = std::move(*bytes);
}

/// Turns exceptions of decoders and checks into errors, because no other code catches them on a worker thread. Files
/// from outside may ask for any amount of memory.
template<class F> auto Guarded(F work) -> decltype(work())
{
    try {
        return work();
    } catch (const std::exception& error) {
        return Error{error.what()};
    }
}

void Decode(HttpTransfer& transfer)
{
    Result<std::shared_ptr<void>> decoded = Guarded([&] { return transfer.request.decode(transfer.bytes); });
    if (decoded)
        transfer.decoded = std::move(*decoded);
    else
        transfer.Fail(HttpResult::Unusable, decoded.Message());
}

void Store(HttpTransfer& transfer, FileReplacement& file)
{
    if (Outcome stored = Guarded([&] { return file.Commit(transfer.request.checkFile); }); !stored)
        transfer.Fail(HttpResult::Unusable, stored.Message());
}

void StartLocal(std::shared_ptr<HttpTransfer> transfer)
{
    StartWork(transfer, [transfer] {
        ReadLocal(*transfer);
        if (transfer->result != HttpResult::Success || transfer->isCancelled)
            return;
        if (transfer->request.decode)
            Decode(*transfer);
        if (transfer->request.file.empty())
            return;
        FileReplacement file(transfer->request.file);
        (void)file.Write(std::exchange(transfer->bytes, "")); // Commit returns the error
        Store(*transfer, file);
    });
}

} // namespace

void FinishTransfer(std::shared_ptr<HttpTransfer> transfer, std::shared_ptr<FileReplacement> file)
{
    StartWork(transfer, [transfer, file] {
        if (transfer->result != HttpResult::Success || transfer->isCancelled)
            return;
        if (file)
            Store(*transfer, *file);
        else if (transfer->request.decode)
            Decode(*transfer);
    });
}

HttpCallRef SendHttp(HttpRequest request)
{
    auto transfer = std::make_shared<HttpTransfer>();
    transfer->request = std::move(request);
    transfer->certificates = trustedCertificates;
    if (IsLocal(transfer->request.url)) {
        StartLocal(transfer);
    } else if (Result<std::string> address = CheckAddress(transfer->request)) {
        transfer->request.url = std::move(*address);
        Network::Get().Add(transfer);
    } else {
        transfer->Fail(HttpResult::Refused, address.Message());
        transfer->visible = true;
    }
    return std::make_shared<HttpCall>(std::move(transfer));
}

void TrustCertificates(std::string file) { trustedCertificates = std::move(file); }

HttpCall::HttpCall(std::shared_ptr<HttpTransfer> transfer) : transfer(std::move(transfer)) {}

HttpResult HttpCall::Result() const
{
    if (isCancelled)
        return HttpResult::Cancelled;
    return transfer->visible ? transfer->result : HttpResult::Running;
}

float HttpCall::Progress() const { return IsDone() ? 1 : transfer->progress.load(); }

void HttpCall::Cancel()
{
    if (IsDone())
        return;
    isCancelled = true;
    transfer->isCancelled = true;
    if (!IsLocal(transfer->request.url))
        Network::Get().Wake();
}

// Before the transfer is visible, what it holds belongs to other threads.
static const std::string nothing;
int HttpCall::Status() const { return transfer->visible ? transfer->status : 0; }
const std::string& HttpCall::Bytes() const { return transfer->visible ? transfer->bytes : nothing; }
std::string HttpCall::Text() const { return DecodeText(Bytes()); }
const std::string& HttpCall::Problem() const { return transfer->visible ? transfer->problem : nothing; }
std::shared_ptr<void> HttpCall::Decoded() const { return transfer->visible ? transfer->decoded : nullptr; }

} // namespace engine
