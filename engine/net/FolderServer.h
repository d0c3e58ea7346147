/// Serves the files of one folder to programs on this machine that can only load them from a web address, such as
/// browsers. Read only, with one request for each connection. A slow client doesn't delay others.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class FolderServer {
public:
    FolderServer();
    ~FolderServer();

    /// Listens on the first of these ports that is free.
    Outcome Start(const std::string& folder, const std::vector<int>& ports);
    void Stop();
    int Port() const; ///< 0 if the server isn't running

private:
    class Loop;
    std::unique_ptr<Loop> loop;
};

} // namespace engine
