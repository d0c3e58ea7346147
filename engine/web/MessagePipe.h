/// Texts to and from another program, one after another. A zero byte ends each. Nothing here ever waits.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

class MessagePipe {
public:
    /// Both ends become its own; a socket is given twice.
    MessagePipe(int input, int output);
    ~MessagePipe();
    MessagePipe(const MessagePipe&) = delete;
    MessagePipe& operator=(const MessagePipe&) = delete;

    void Send(std::string_view message);
    /// Sends what had no room before.
    void Flush();
    bool HasMore() const { return sent < outgoing.size(); }

    /// The next whole message, if there is one.
    std::optional<std::string> Take();
    /// The other end has gone. What it said before can still be taken.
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
