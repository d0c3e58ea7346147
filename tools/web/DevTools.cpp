#include "tools/web/DevTools.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/web/SharedPictures.h"

#include <arpa/inet.h>
#include <chrono>
#include <csignal>
#include <fcntl.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <poll.h>
#include <sched.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace web {

using namespace engine;

namespace {

/// Returns whether the browser can use its own sandbox. For this, the user must not be root and must be allowed to
/// create namespaces.
bool HasSandbox()
{
    if (::geteuid() == 0)
        return false;
    const pid_t trial = ::fork();
    if (trial == 0)
        ::_exit(::unshare(CLONE_NEWUSER) == 0 ? 0 : 1);
    int status = 1;
    ::waitpid(trial, &status, 0);
    return status == 0;
}

int HoldAddress(const sockaddr* address, socklen_t length)
{
    const int socket = ::socket(address->sa_family, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int yes = 1;
    if (address->sa_family == AF_INET6)
        ::setsockopt(socket, IPPROTO_IPV6, IPV6_V6ONLY, &yes, sizeof yes);
    if (::bind(socket, address, length) == 0)
        ::listen(socket, 1);
    return socket;
}

} // namespace

Json MakeObject(std::initializer_list<std::pair<const char*, Json>> members)
{
    Json object = Json::Object();
    for (const auto& [name, value] : members)
        object.Set(name, value);
    return object;
}

/// Occupies a port and returns its number. The browser gets this port for debugging and can't open it, so that no other
/// program can control the browser through it.
std::string DevTools::OccupyPort()
{
    sockaddr_in four{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    port[0] = HoldAddress(reinterpret_cast<sockaddr*>(&four), sizeof four);
    socklen_t length = sizeof four;
    ::getsockname(port[0], reinterpret_cast<sockaddr*>(&four), &length);
    sockaddr_in6 six{AF_INET6, four.sin_port, 0, IN6ADDR_LOOPBACK_INIT, 0};
    port[1] = HoldAddress(reinterpret_cast<sockaddr*>(&six), sizeof six);
    return std::to_string(ntohs(four.sin_port));
}

Outcome DevTools::Start(const std::string& browser, const std::string& folder, float pixelsPerUnit)
{
    int questions[2], told[2];
    if (::pipe2(questions, O_CLOEXEC) != 0 || ::pipe2(told, O_CLOEXEC) != 0)
        return Error{"the pipe to the browser can't be created"};
    const int side = int(float(SharedPictures::LargestSide) / pixelsPerUnit);
    std::vector<std::string> command = {browser,
                                        "--remote-debugging-pipe",
                                        "--remote-debugging-port=" + OccupyPort(),
                                        "--user-data-dir=" + folder,
                                        "--ozone-platform=x11",
                                        "--disable-gpu",
                                        "--enable-unsafe-swiftshader",
                                        "--content-shell-hide-toolbar",
                                        fmt::format("--content-shell-host-window-size={0}x{0}", side),
                                        "--force-device-scale-factor=" + Exact(pixelsPerUnit),
                                        "--autoplay-policy=no-user-gesture-required"};
    // The storage limits are set for each origin. Without this option, frames from other sites could store any amount
    // of data.
    command.push_back("--disable-features=ThirdPartyStoragePartitioning");
    // Web games on this machine differ only in their ports, and cookies ignore ports by default.
    command.push_back("--enable-features=EnablePortBoundCookies");
    // Each message from a page to the game is a navigation. Some games send one in every frame, which the browser would
    // block.
    command.push_back("--disable-ipc-flooding-protection");
    if (!HasSandbox())
        command.push_back("--no-sandbox");
    command.push_back("about:blank");
    const bool isStarted = program.Start(command, {questions[0], told[1]}, SIGKILL);
    ::close(questions[0]);
    ::close(told[1]);
    pipe = std::make_unique<MessagePipe>(told[0], questions[1]);
    return isStarted ? Outcome(Done{}) : Error{"the browser doesn't start"};
}

void DevTools::Close()
{
    if (!pipe)
        return;
    // Waits for the answers to earlier requests. The last of them is for the browser itself. After its answer, the page
    // has half a second left; if it doesn't answer either, it hangs.
    using Clock = std::chrono::steady_clock;
    const int last = lastId;
    auto until = Clock::now() + std::chrono::seconds(LongestFarewell / 2);
    pollfd wait{pipe->Input(), POLLIN, 0};
    bool isBehind = false;
    while (!answers.empty() && !pipe->IsClosed() && Clock::now() < until) {
        const bool wasBusy = answers.contains(last);
        ::poll(&wait, 1, isBehind ? 0 : 50);
        pipe->Flush();
        isBehind = Listen([](const std::string&, const Json&, const std::string&) {});
        if (wasBusy && !answers.contains(last))
            until = Clock::now() + std::chrono::milliseconds(500);
    }
    Ask("Page.close");
    program.End(LongestFarewell / 2);
}

DevTools::~DevTools()
{
    for (const int socket : port)
        if (socket >= 0)
            ::close(socket);
}

void DevTools::Ask(const std::string& method, Json parameters, Answer answer)
{
    const bool isAboutBrowser =
        method.starts_with("Target.") || method.starts_with("System") || method.starts_with("Fetch.");
    AskIn(isAboutBrowser ? "" : session, method, std::move(parameters), std::move(answer));
}

void DevTools::AskIn(const std::string& session, const std::string& method, Json parameters, Answer answer)
{
    Json question = MakeObject({{"id", ++lastId}, {"method", method}, {"params", std::move(parameters)}});
    if (!session.empty())
        question.Set("sessionId", session);
    if (answer)
        answers[lastId] = std::move(answer);
    pipe->Send(question.Write());
}

bool DevTools::Listen(const SendToGame& tell)
{
    using Clock = std::chrono::steady_clock;
    const auto until = Clock::now() + std::chrono::milliseconds(50);
    while (const std::optional<std::string> text = pipe->Take()) {
        Hear(*text, tell);
        if (Clock::now() > until)
            return true;
    }
    return false;
}

void DevTools::Hear(const std::string& text, const SendToGame& tell)
{
    const Result<Json> message = Json::Parse(text);
    if (!message)
        return LogWarning("the browser sent a message that isn't JSON: {}", message.Message());
    if (!message->Has("id"))
        return tell((*message)["method"].AsText(), (*message)["params"], (*message)["sessionId"].AsText());
    auto waiting = answers.extract((*message)["id"].AsInt());
    if (!waiting.empty())
        waiting.mapped()(message->Has("error") ? *message : (*message)["result"]);
}

} // namespace web
