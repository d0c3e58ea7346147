#include "engine/net/FolderServer.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"

#include <arpa/inet.h>
#include <cerrno>
#include <charconv>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <optional>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;

constexpr size_t LongestFirstLine = 16 << 10;
constexpr size_t LongestHead = 1 << 20; ///< browsers send up to 180 cookies of 4 KiB with each request
constexpr size_t MostConnections = 64;
constexpr auto IdleTimeout = std::chrono::seconds(10); ///< a connection without traffic is closed after this time

constexpr std::pair<std::string_view, const char*> Types[] = {
    {".html", "text/html; charset=utf-8"},
    {".js", "text/javascript; charset=utf-8"},
    {".mjs", "text/javascript; charset=utf-8"},
    {".css", "text/css; charset=utf-8"},
    {".txt", "text/plain; charset=utf-8"},
    {".xml", "application/xml"},
    {".json", "application/json; charset=utf-8"},
    {".webmanifest", "application/manifest+json; charset=utf-8"},
    {".wasm", "application/wasm"},
    {".png", "image/png"},
    {".jpg", "image/jpeg"},
    {".jpeg", "image/jpeg"},
    {".webp", "image/webp"},
    {".svg", "image/svg+xml"},
    {".gif", "image/gif"},
    {".avif", "image/avif"},
    {".ico", "image/vnd.microsoft.icon"},
    {".mp3", "audio/mpeg"},
    {".ogg", "audio/ogg"},
    {".opus", "audio/ogg"},
    {".wav", "audio/wav"},
    {".flac", "audio/flac"},
    {".m4a", "audio/mp4"},
    {".mp4", "video/mp4"},
    {".webm", "video/webm"},
    {".woff", "font/woff"},
    {".woff2", "font/woff2"},
    {".ttf", "font/ttf"},
    {".otf", "font/otf"},
};

const char* TypeOf(const std::string& path)
{
    const std::string extension = ToLower(std::filesystem::path(path).extension().string());
    const auto found = std::ranges::find(Types, extension, [](const auto& type) { return type.first; });
    return found == std::end(Types) ? "application/octet-stream" : found->second;
}

/// Returns the head of an answer. `more` contains further lines. Without the security policy, browsers would let pages
/// of this machine send requests to all its programs, and to the devices of the local network.
std::string AnswerHead(std::string_view status, std::string_view type, size_t length, std::string_view more = "")
{
    return fmt::format("HTTP/1.1 {}\r\nContent-Type: {}\r\nContent-Length: {}\r\nCache-Control: no-store\r\n"
                       "Content-Security-Policy: treat-as-public-address\r\nConnection: close\r\n{}\r\n",
                       status, type, length, more);
}

std::string Answer(std::string_view status, std::string_view type = "text/plain; charset=utf-8",
                   std::string_view body = "", std::string_view more = "")
{
    return AnswerHead(status, type, body.size(), more) += body;
}

std::optional<std::string> ValueOf(std::string_view head, std::string_view name)
{
    for (const std::string& line : Split(head, "\n"))
        if (const size_t colon = line.find(':'); colon != line.npos && EqualsIgnoreCase(line.substr(0, colon), name))
            return Trim(line.substr(colon + 1));
    return {};
}

/// Returns false if the request is for another host name, because pages of other sites can make a name of theirs lead
/// to this machine. Requests without a name don't come from browsers, and are accepted.
bool IsForUs(std::string_view head, int port)
{
    const std::string own = fmt::format("127.0.0.1:{}", port);
    return ValueOf(head, "host").value_or(own) == own;
}

// Requests for parts of files, as browsers send them for films and music

struct Part {
    size_t first = 0, end = 0; ///< empty: beyond the file
};

std::optional<size_t> ReadPlace(std::string_view digits)
{
    size_t place = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), place);
    return error == std::errc() && end == digits.data() + digits.size() ? std::optional(place) : std::nullopt;
}

/// Reads "bytes=2-5", "bytes=2-" or "bytes=-3", which asks for the last three bytes. Returns nothing if the whole file
/// is to be sent: a server may do that if several parts are asked for, and must do it if it doesn't understand the
/// request.
std::optional<Part> PartOf(std::string_view head, size_t size)
{
    constexpr std::string_view Unit = "bytes=";
    const std::string wanted = ToLower(ValueOf(head, "range").value_or(""));
    const size_t dash = wanted.find('-');
    // The files have no versions that an If-Range could name.
    if (!wanted.starts_with(Unit) || dash == wanted.npos || ValueOf(head, "if-range"))
        return {};
    const std::string from = wanted.substr(Unit.size(), dash - Unit.size()), to = wanted.substr(dash + 1);
    const std::optional<size_t> first = ReadPlace(from), last = ReadPlace(to);
    if (from.empty() && last)
        return Part{size - std::min(*last, size), size};
    if (!first || (!last && !to.empty()) || (last && *last < *first))
        return {};
    return Part{std::min(*first, size), last && *last < size ? *last + 1 : size};
}

std::string Unreadable(const std::string& why)
{
    LogWarning("A local page can't load a file: {}", why);
    return Answer("500 Internal Server Error");
}

/// Reads only this part of the file, however long the file is.
std::string AnswerWith(const std::string& path, const Part& part, std::string_view status, std::string_view more)
{
    const Result<std::string> bytes = ReadFileRange(path, int64_t(part.first), int64_t(part.end - part.first));
    return bytes ? Answer(status, TypeOf(path), *bytes, more) : Unreadable(bytes.Message());
}

std::string AnswerFile(const std::string& folder, std::string_view target, std::string_view head, bool isHeadOnly)
{
    target = target.substr(0, target.find('?'));
    const Result<std::string> path =
        JoinInside(folder, target.empty() || target == "/" ? "/index.html" : UnescapeUri(target));
    if (!path || !FileExists(*path))
        return Answer("404 Not Found");
    const Result<int64_t> length = FileLength(*path);
    if (!length)
        return Unreadable(length.Message());
    const size_t size = size_t(*length);
    constexpr std::string_view TakesRanges = "Accept-Ranges: bytes\r\n";
    if (isHeadOnly)
        return AnswerHead("200 OK", TypeOf(*path), size, TakesRanges);
    const std::optional<Part> part = PartOf(head, size);
    if (!part)
        return AnswerWith(*path, {0, size}, "200 OK", TakesRanges);
    if (part->first >= part->end)
        return Answer("416 Range Not Satisfiable", TypeOf(*path), "",
                      fmt::format("Content-Range: bytes */{}\r\n", size));
    return AnswerWith(*path, *part, "206 Partial Content",
                      fmt::format("Content-Range: bytes {}-{}/{}\r\n", part->first, part->end - 1, size));
}

/// Returns "" if more of the request is needed.
std::string AnswerTo(const std::string& folder, int port, std::string_view head, bool isWhole)
{
    const size_t end = head.find('\n');
    if (std::min(end, head.size()) > LongestFirstLine)
        return Answer("400 Bad Request");
    if (end == std::string_view::npos && !isWhole)
        return "";
    const std::vector<std::string> words = Split(Trim(head.substr(0, end)), " ");
    if (words.size() < 2)
        return Answer("400 Bad Request");
    const std::string method = ToUpper(words[0]);
    if (method != "GET" && method != "HEAD")
        return Answer("405 Method Not Allowed");
    isWhole |= head.find("\n\r\n", end) != std::string_view::npos || head.find("\n\n", end) != std::string_view::npos;
    if (!isWhole)
        return "";
    return IsForUs(head, port) ? AnswerFile(folder, words[1], head, method == "HEAD")
                               : Answer("421 Misdirected Request");
}

class Connection {
public:
    Connection(int socket, int port) : socket(socket), port(port) {}
    ~Connection() { ::close(socket); }

    pollfd Waits() const { return {socket, short(out.empty() ? POLLIN : POLLOUT), 0}; }
    bool IsOver() const { return isOver || Clock::now() - lastSign > IdleTimeout; }
    Clock::time_point LastSign() const { return lastSign; }

    void GoOn(const std::string& folder)
    {
        lastSign = Clock::now();
        out.empty() ? Read(folder) : Write();
    }

private:
    void Read(const std::string& folder)
    {
        char bytes[64 << 10];
        const ssize_t count = ::recv(socket, bytes, sizeof bytes, 0);
        if (count < 0 && (errno == EAGAIN || errno == EINTR))
            return;
        if (isAnswered || count < 0) { // further input is ignored, but closing before its end could lose our answer
            isOver = count <= 0;
            return;
        }
        head.append(bytes, size_t(count));
        out = head.size() > LongestHead ? Answer("400 Bad Request") : AnswerTo(folder, port, head, count == 0);
    }

    void Write()
    {
        const ssize_t count = ::send(socket, out.data() + sent, out.size() - sent, MSG_NOSIGNAL);
        if (count < 0) {
            isOver = errno != EAGAIN && errno != EINTR;
            return;
        }
        sent += size_t(count);
        if (sent < out.size())
            return;
        out.clear();
        isAnswered = true;
        ::shutdown(socket, SHUT_WR);
    }

    int socket, port;
    std::string head, out;
    size_t sent = 0;
    bool isAnswered = false, isOver = false;
    Clock::time_point lastSign = Clock::now();
};

} // namespace

class FolderServer::Loop {
public:
    Loop(int listener, int port, std::string folder)
        : port(port), listener(listener), wake(::eventfd(0, EFD_CLOEXEC)), folder(std::move(folder)),
          thread([this] { Run(); })
    {}
    ~Loop()
    {
        ::eventfd_write(wake, 1);
        thread.join();
        ::close(listener);
        ::close(wake);
    }

    const int port;

private:
    void Run()
    {
        constexpr int PollMilliseconds = 1000;
        while (true) {
            std::vector<pollfd> waits{{wake, POLLIN, 0}, {listener, POLLIN, 0}};
            for (const auto& connection : connections)
                waits.push_back(connection->Waits());
            ::poll(waits.data(), waits.size(), PollMilliseconds);
            if (waits[0].revents)
                return;
            for (size_t i = 0; i < connections.size(); ++i)
                if (waits[i + 2].revents)
                    connections[i]->GoOn(folder);
            std::erase_if(connections, [](const auto& connection) { return connection->IsOver(); });
            if (waits[1].revents)
                Accept();
        }
    }

    /// If there are too many connections, closes the one that was silent for the longest time.
    void Accept()
    {
        if (connections.size() >= MostConnections)
            connections.erase(std::ranges::min_element(connections, {},
                                                       [](const auto& connection) { return connection->LastSign(); }));
        const int socket = ::accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (socket >= 0)
            connections.push_back(std::make_unique<Connection>(socket, port));
        else if (errno != EAGAIN && errno != EINTR) // such as too many open files
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }

    int listener, wake;
    std::string folder;
    std::vector<std::unique_ptr<Connection>> connections;
    std::thread thread; ///< the last member, because it uses the others
};

FolderServer::FolderServer() = default;
FolderServer::~FolderServer() = default;
void FolderServer::Stop() { loop.reset(); }
int FolderServer::Port() const { return loop ? loop->port : 0; }

static Result<int> Listen(int port)
{
    const int listener = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int yes = 1; // otherwise the port would be blocked for a minute after each stop
    ::setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (listener >= 0 && ::bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 &&
        ::listen(listener, SOMAXCONN) == 0)
        return listener;
    Error error{std::strerror(errno)};
    if (listener >= 0)
        ::close(listener);
    return error;
}

Outcome FolderServer::Start(const std::string& folder, const std::vector<int>& ports)
{
    Stop();
    std::string problem = "There is no port to listen on.";
    for (int port : ports) {
        const Result<int> listener = Listen(port);
        if (listener) {
            loop = std::make_unique<Loop>(*listener, port, folder);
            return Done{};
        }
        problem = listener.Message();
    }
    return Error{problem};
}

} // namespace engine
