#include "engine/web/MessagePipe.h"

#include <array>
#include <cerrno>
#include <fcntl.h>
#include <sys/socket.h>
#include <unistd.h>
#include <utility>

namespace engine {

namespace {

/// The maximum length of a message, in bytes. If more arrives without a zero byte, the other program counts as broken,
/// and the pipe as closed.
constexpr size_t LongestMessage = 64 << 20;

/// Removes the first `done` bytes if they are more than half of the text. Otherwise the text of a pipe that is never
/// empty would grow for ever.
void Forget(std::string& text, size_t& done)
{
    if (done > text.size() / 2)
        text.erase(0, std::exchange(done, 0));
}

void SetNonBlocking(int file) { ::fcntl(file, F_SETFL, ::fcntl(file, F_GETFL) | O_NONBLOCK); }

} // namespace

MessagePipe::MessagePipe(int input, int output) : input(input), output(output)
{
    SetNonBlocking(input);
    SetNonBlocking(output);
}

MessagePipe::~MessagePipe()
{
    ::close(input);
    if (output != input)
        ::close(output);
}

void MessagePipe::Send(std::string_view message)
{
    outgoing.append(message).push_back('\0');
    Flush();
}

void MessagePipe::Flush()
{
    while (HasUnsent() && !isClosed) {
        const char* rest = outgoing.data() + sent;
        const size_t length = outgoing.size() - sent;
        // If the other program has ended, MSG_NOSIGNAL lets sending fail, instead of ending this program by SIGPIPE.
        // Pipes have no such option.
        const ssize_t count =
            input == output ? ::send(output, rest, length, MSG_NOSIGNAL) : ::write(output, rest, length);
        if (count < 0 && errno == EINTR)
            continue;
        if (count < 0 && errno == EAGAIN)
            return Forget(outgoing, sent);
        if (count < 0)
            isClosed = true;
        else
            sent += size_t(count);
    }
    outgoing.clear();
    sent = 0;
}

void MessagePipe::Read()
{
    std::array<char, 1 << 16> piece;
    while (!isClosed && incoming.size() - taken < LongestMessage) {
        const ssize_t count = ::read(input, piece.data(), piece.size());
        if (count > 0)
            incoming.append(piece.data(), size_t(count));
        else if (count == 0 || (errno != EAGAIN && errno != EINTR))
            isClosed = true;
        else if (errno == EAGAIN)
            return;
    }
}

std::optional<std::string> MessagePipe::Take()
{
    size_t end = incoming.find('\0', searched);
    if (end == std::string::npos) {
        Forget(incoming, taken);
        searched = incoming.size();
        Read();
        end = incoming.find('\0', searched);
    }
    if (end == std::string::npos) {
        searched = incoming.size();
        isClosed |= incoming.size() - taken >= LongestMessage;
        return {};
    }
    std::string message = incoming.substr(taken, end - taken);
    taken = searched = end + 1;
    if (taken == incoming.size()) {
        incoming.clear();
        taken = searched = 0;
    }
    return message;
}

} // namespace engine
