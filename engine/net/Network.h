/// The thread that handles all requests to servers. Only for use in this folder.
#pragma once

#include <memory>

namespace engine {

struct HttpTransfer;

class Network {
public:
    static Network& Get();

    void Add(std::shared_ptr<HttpTransfer> transfer);
    /// Wakes the thread, so that it ends cancelled requests.
    void Wake();

private:
    Network();
    void Close(); ///< ends the thread without finishing its requests

    struct Loop;
    std::unique_ptr<Loop> loop;
};

} // namespace engine
