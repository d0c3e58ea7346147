/// Gives the files of one folder to programs on this machine that can only ask by address, as browsers do. Read only;
/// one request for each connection. A client that dawdles holds up nobody.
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

    /// On the first of the ports that is free.
    Outcome Start(const std::string& folder, const std::vector<int>& ports);
    void Stop();
    int Port() const; ///< 0 when it doesn't run

private:
    class Loop;
    std::unique_ptr<Loop> loop;
};

} // namespace engine
