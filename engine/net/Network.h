/// The thread that waits for all servers at once. For this folder only.
#pragma once

#include <memory>
#include <string_view>

namespace engine {

struct HttpTransfer;

class Network {
public:
    static Network& Get();

    void Add(std::shared_ptr<HttpTransfer> transfer);
    /// Looks after what was cancelled.
    void Wake();

private:
    Network();
    void Close(); ///< Nothing is finished: nobody waits any more.

    struct Loop;
    std::unique_ptr<Loop> loop;
};

/// Names or numbers that can only mean this machine.
bool IsLoopback(std::string_view host);

} // namespace engine
