#include "tests/server/TestServer.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "tests/server/PlainServer.h"

#include <atomic>
#include <condition_variable>
#include <future>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace test {

namespace {

struct Tables {
    std::vector<TestServer::Route> routes;
    std::vector<TestServer::Value> values;
};
// The tables are created at first use. Static variables of other source files call Add in an order
// that isn't fixed, so a plain global might not exist yet.
Tables& All()
{
    static Tables tables;
    return tables;
}

constexpr std::pair<std::string_view, TestServer::Mode> ModeNames[] = {
    {"well", TestServer::Mode::Well},       {"slow", TestServer::Mode::Slow},
    {"stalled", TestServer::Mode::Stalled}, {"error", TestServer::Mode::Error},
    {"html", TestServer::Mode::Html},       {"half", TestServer::Mode::Half},
    {"nothing", TestServer::Mode::Nothing}, {"too-much", TestServer::Mode::TooMuch}};

constexpr const char* ControlPath = "/stand-in/";
constexpr std::string_view Page = "<!DOCTYPE html><title>Hotel</title><p>Please sign in to use the network.";

/// Handles each request on its own thread, so that requests that are never answered don't block others.
class ThreadPerRequest final : public httplib::TaskQueue {
public:
    void enqueue(std::function<void()> task) override
    {
        // Drops the futures of finished threads, or the list would grow with each request. This
        // doesn't block: the destructor of such a future waits only while its thread still runs.
        std::erase_if(running, [](const auto& one) { return one.wait_for(std::chrono::seconds(0)) == Ready; });
        running.push_back(std::async(std::launch::async, std::move(task)));
    }
    void shutdown() override { running.clear(); } // waits for the threads

private:
    static constexpr std::future_status Ready = std::future_status::ready;
    std::vector<std::future<void>> running;
};

void SendWithoutEnd(httplib::Response& answer)
{
    answer.set_chunked_content_provider("application/octet-stream", [](size_t, httplib::DataSink& sink) {
        const std::string block(1 << 16, 'x');
        // Nothing calls sink.done(), so httplib asks for another 64 KiB (1 << 16) until a write
        // fails, as when the client has gone, or the server stops.
        return sink.write(block.data(), block.size());
    });
}

} // namespace

struct TestServer::Parts {
    Options options;
    std::string address;
    std::unique_ptr<httplib::Server> server;
    std::thread thread;
    // Atomic, because request threads count while a test may read it.
    std::atomic<int> requests = 0;

    std::mutex lock;
    std::condition_variable changed;
    bool isClosing = false;
    std::vector<std::pair<std::string, Mode>> modes; ///< the newest last

    Mode ModeOf(const std::string& path)
    {
        std::lock_guard guard(lock);
        return FindMode(path);
    }
    /// Needs the lock.
    Mode FindMode(const std::string& path) const
    {
        auto isMeant = [&](const auto& each) { return path.starts_with(each.first); };
        // Searches from the newest entry. With "/" slow and then "/boards" set to error,
        // /boards/week gets the error and /art is slow.
        auto found = std::find_if(modes.rbegin(), modes.rend(), isMeant);
        // The control path ignores the modes, so that a server whose "/" is stalled can still be
        // switched back.
        return found == modes.rend() || path.starts_with(ControlPath) ? Mode::Well : found->second;
    }

    /// Waits until the time is over, the mode has changed or the server closes.
    void Pause(const std::string& path, std::chrono::seconds time)
    {
        std::unique_lock guard(lock);
        const Mode mode = FindMode(path);
        // The condition is checked with the lock held, so it must call FindMode; ModeOf would lock
        // again. Comparing with the mode at the start lets a switch end the wait at once, while a
        // change for other paths doesn't.
        changed.wait_for(guard, time, [&] { return isClosing || FindMode(path) != mode; });
    }

    /// Applies the mode of the path. Returns true if the routes must be skipped.
    bool ApplyMode(const httplib::Request& asked, httplib::Response& answer)
    {
        switch (ModeOf(asked.path)) {
        case Mode::Well:
        case Mode::Half: // see Shorten
            return false;
        case Mode::Slow:
            Pause(asked.path, std::chrono::seconds(3));
            return false;
        case Mode::Stalled:
            // If a switch of mode ends this wait, the routes are still skipped for this request;
            // the new mode counts for later ones.
            Pause(asked.path, std::chrono::hours(24));
            return true;
        case Mode::Error:
            answer.status = 500;
            answer.set_content("{\"message\": \"out of order\"}", "application/json");
            return true;
        case Mode::Html:
            answer.set_content(Page.data(), Page.size(), "text/html");
            return true;
        case Mode::Nothing:
            answer.status = 200;
            return true;
        case Mode::TooMuch:
            SendWithoutEnd(answer);
            return true;
        }
        return false;
    }

    /// Removes half of the body. The header already announces its whole length.
    void Shorten(const httplib::Request& asked, httplib::Response& answer)
    {
        // Of 9 bytes, 4 are sent while the header says 9, so the client sees the connection end
        // too early.
        if (ModeOf(asked.path) == Mode::Half)
            answer.body.resize(answer.body.size() / 2);
    }

    void AddRoute(TestServer& self, const Route& route)
    {
        // Copies the route, but only refers to the TestServer. That holds because the server is
        // stopped before the TestServer is gone.
        auto answer = [&self, route](const httplib::Request& asked, httplib::Response& response) {
            route.answer(self, asked, response);
        };
        const std::string_view method = route.method;
        if (method == "GET")
            server->Get(route.path, answer);
        else if (method == "POST")
            server->Post(route.path, answer);
        else if (method == "PUT")
            server->Put(route.path, answer);
        else if (method == "DELETE")
            server->Delete(route.path, answer);
        else
            throw std::runtime_error("a route has an unknown method");
    }

    void Listen()
    {
        constexpr const char* Here = "127.0.0.1";
        int port = options.port;
        // A given port is either bound or refused. With 0 the system chooses one, and `port`
        // becomes its number, or negative on failure. Binding happens before the thread starts, so
        // that the exception reaches whoever creates the server.
        if (port ? !server->bind_to_port(Here, port) : (port = server->bind_to_any_port(Here)) < 0)
            throw std::runtime_error("the port is in use: end the other server, or take --port N");
        address = (options.certificate ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(port);
        thread = std::thread([this] { server->listen_after_bind(); });
        // httplib's stop() does nothing before the server runs, so a TestServer destroyed right
        // away would wait forever in join().
        while (!server->is_running())
            std::this_thread::yield();
    }
};

bool TestServer::Add(std::initializer_list<Route> routes, std::initializer_list<Value> values)
{
    All().routes.insert(All().routes.end(), routes);
    All().values.insert(All().values.end(), values);
    // The result only gives static variables something to be initialized with.
    return true;
}

TestServer::TestServer(Options options) : parts(std::make_unique<Parts>())
{
    TestCertificate* certificate = options.certificate;
    if (options.folder.empty())
        options.folder = "/tmp/rvx-stand-in";
    parts->options = std::move(options);
    if (certificate)
        parts->server = std::make_unique<httplib::SSLServer>(certificate->certificate, certificate->key);
    else
        parts->server = std::make_unique<PlainServer>();
    httplib::Server& server = *parts->server;
    server.new_task_queue = [] { return new ThreadPerRequest; };
    server.set_keep_alive_max_count(1);             // so that the connection ends after a body that is too short
    server.set_socket_options([](socket_t socket) { // otherwise two servers could share a port, and answer alternately
        const int yes = 1;
        // Still allows a restart on the same port while old connections linger in TIME_WAIT.
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    // Capturing `this` works because a TestServer can be neither copied nor moved. The count rises
    // before the mode is applied, so stalled requests are included.
    server.set_pre_routing_handler([this](const httplib::Request& asked, httplib::Response& answer) {
        ++parts->requests;
        return parts->ApplyMode(asked, answer) ? httplib::Server::HandlerResponse::Handled
                                               : httplib::Server::HandlerResponse::Unhandled;
    });
    server.set_post_routing_handler(
        [this](const httplib::Request& asked, httplib::Response& answer) { parts->Shorten(asked, answer); });
    // A mount point needs an existing folder. If it can't be created, the server runs without
    // /files.
    if (engine::CreateFolder(parts->options.folder))
        server.set_mount_point("/files", parts->options.folder);
    // httplib takes the first route that matches. The order within a table is kept, but that
    // between source files isn't fixed, so their patterns must not overlap.
    for (const Route& route : All().routes)
        parts->AddRoute(*this, route);
    parts->Listen();
}

TestServer::~TestServer()
{
    {
        // Set with the lock held, or a request that has just checked the flag and is about to
        // sleep could miss the notification.
        std::lock_guard guard(parts->lock);
        parts->isClosing = true;
    }
    parts->changed.notify_all();
    // After stop(), the listening thread shuts the task queue down, which waits for all request
    // threads. They must have been woken by then, or a stalled one would hold up join() for as
    // long as a day.
    parts->server->stop();
    parts->thread.join();
}

const std::string& TestServer::Address() const { return parts->address; }
const std::string& TestServer::Folder() const { return parts->options.folder; }
const std::string& TestServer::SingersFolder() const { return parts->options.singers; }
int TestServer::Requests() const { return parts->requests; }

void TestServer::SetMode(Mode mode, std::string path)
{
    {
        std::lock_guard guard(parts->lock);
        // A new mode replaces those of all paths below it: after "/boards" and "/art", setting "/"
        // leaves one entry. An entry for a shorter path stays and counts for the rest.
        std::erase_if(parts->modes, [&](const auto& each) { return each.first.starts_with(path); });
        parts->modes.emplace_back(std::move(path), mode);
    }
    parts->changed.notify_all();
}

static void AnswerMode(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    const std::string name = asked.get_param_value("is");
    auto found = std::ranges::find(ModeNames, name, [](const auto& each) { return each.first; });
    if (found == std::end(ModeNames)) {
        answer.status = 400;
        return answer.set_content("there is no mode \"" + name + "\"\n", "text/plain");
    }
    // Without "for" the mode is set for "/", so "?is=well" alone resets all paths.
    const std::string path = asked.has_param("for") ? asked.get_param_value("for") : "/";
    server.SetMode(found->second, path);
    answer.set_content(path + " is " + name + " now\n", "text/plain");
}

static void AnswerValues(TestServer& server, const httplib::Request&, httplib::Response& answer)
{
    engine::Json values = engine::Json::Object();
    // Filled in for each request, since the tables are shared by all servers and each has its own
    // address.
    for (const TestServer::Value& value : All().values)
        values.Set(value.key, engine::Replace(value.text, "{server}", server.Address()));
    answer.set_content(values.Write(4), "application/json");
}

static const bool added = TestServer::Add({
    {"GET", "/stand-in/mode", AnswerMode},
    {"GET", "/config/remote.json", AnswerValues},
});

} // namespace test
