/// Sends texts to another program and receives texts from it. A zero byte ends each message. No function here waits for
/// the other program.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

class MessagePipe {
public:
    /// Takes over both file descriptors, and closes them in the destructor. For a socket, pass the same descriptor
    /// twice.
    MessagePipe(int input, int output);
    ~MessagePipe();
    MessagePipe(const MessagePipe&) = delete;
    MessagePipe& operator=(const MessagePipe&) = delete;

    void Send(std::string_view message);
    /// Sends what the pipe had no room for before.
    void Flush();
    bool HasUnsent() const { return sent < outgoing.size(); }

    /// Returns the next complete message, or nothing if none has arrived yet.
    std::optional<std::string> Take();
    /// Returns true if the other program has closed its end, or if reading or writing has failed. Messages that arrived
    /// before can still be taken.
    bool IsClosed() const { return isClosed; }

    int Input() const { return input; }
    int Output() const { return output; }

private:
    void Read();

    int input, output;
    std::string incoming, outgoing;
    size_t taken = 0, searched = 0, sent = 0;
    bool isClosed = false;
};

} // namespace engine
