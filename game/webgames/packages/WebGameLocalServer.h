/// Serves one installed package to the web view. Pages keep their data by address, so each game gets the same port
/// again as long as nobody else has it.
#pragma once

#include "engine/net/FolderServer.h"

#include <string>
#include <string_view>

namespace rvx {

class WebGameLocalServer {
public:
    /// Takes the place of what was served before. Without such a folder that goes on.
    engine::Outcome TryStart(const std::string& packageRootPath, std::string_view portKey);
    void Stop() { server.Stop(); }
    std::string GetUrl(std::string_view path) const;

    static int ComputePreferredPort(std::string_view key);

private:
    engine::FolderServer server;
};

} // namespace rvx
