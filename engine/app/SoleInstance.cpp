#include "engine/app/SoleInstance.h"

#include "engine/base/Log.h"
#include "engine/base/SteadyClock.h"

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace engine {

namespace {

constexpr size_t LongestText = 4096;

/// The address of the socket in the player's folder. The path of a socket is limited to about 100 characters, and the
/// path of the folder may be longer. So the address goes through a handle of the open folder.
class SocketAddress {
public:
    explicit SocketAddress(const std::string& folder) : handle(::open(folder.c_str(), O_PATH | O_CLOEXEC))
    {
        fmt::format_to_n(address.sun_path, sizeof(address.sun_path) - 1, "/proc/self/fd/{}/running", handle);
    }
    ~SocketAddress() { ::close(handle); }
    SocketAddress(const SocketAddress&) = delete;

    const char* Path() const { return address.sun_path; }
    const sockaddr* Get() const { return reinterpret_cast<const sockaddr*>(&address); }

private:
    int handle;
    sockaddr_un address{AF_UNIX, {}};
};

int OpenSocket() { return ::socket(AF_UNIX, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0); }

/// Sends the text to the instance that is already running. Returns 0, or the error number.
int Call(const std::string& folder, const std::string& text)
{
    const SocketAddress address(folder);
    const int socket = OpenSocket();
    const bool isSent =
        ::sendto(socket, text.data(), std::min(text.size(), LongestText), 0, address.Get(), sizeof(sockaddr_un)) >= 0;
    const int problem = isSent ? 0 : errno;
    ::close(socket);
    return problem;
}

bool IsNobodyListening(int problem) { return problem == ENOENT || problem == ECONNREFUSED; }

} // namespace

Result<std::unique_ptr<SoleInstance>> SoleInstance::Claim(const std::string& folder, const std::string& text)
{
    std::unique_ptr<SoleInstance> one(new SoleInstance);
    // The system releases the lock when the program ends, even if it crashes.
    one->lock = ::open((folder + "/running.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    const double end = SteadyNow() + patience;
    while (::flock(one->lock, LOCK_EX | LOCK_NB) != 0) {
        if (errno != EWOULDBLOCK) {
            LogWarning("Can't lock {}, so a second start isn't prevented: {}", folder, std::strerror(errno));
            return one;
        }
        const int problem = Call(folder, text);
        if (problem == 0)
            return std::unique_ptr<SoleInstance>();
        if (!IsNobodyListening(problem) || SteadyNow() > end) {
            LogWarning("Can't reach the program that is already running: {}", std::strerror(problem));
            return Error{"It is running already, but doesn't answer."};
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    one->Listen(folder);
    return one;
}

void SoleInstance::Listen(const std::string& folder)
{
    const SocketAddress address(folder);
    ::unlink(address.Path()); // left behind by a program that was killed
    calls = OpenSocket();
    if (::bind(calls, address.Get(), sizeof(sockaddr_un)) != 0)
        LogWarning("A second start won't be able to reach this program: {}", std::strerror(errno));
}

SoleInstance::~SoleInstance()
{
    for (int handle : {calls, lock})
        if (handle >= 0)
            ::close(handle);
}

void SoleInstance::StopAnswering()
{
    if (calls >= 0)
        ::close(std::exchange(calls, -1));
}

std::optional<std::string> SoleInstance::TakeTextOfSecondStart()
{
    std::string text(LongestText, '\0');
    const ssize_t length = ::recv(calls, text.data(), text.size(), 0);
    if (length < 0)
        return {};
    text.resize(size_t(length));
    return text;
}

} // namespace engine
