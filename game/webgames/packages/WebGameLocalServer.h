/// Serves one installed package to the web view, on the port of its game (WebGamePorts.h) as long as nobody else has
/// it.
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

    static constexpr int FirstPort = 20000, PortCount = 2000;
    /// Two games may prefer the same one.
    static int ComputePreferredPort(std::string_view key);

private:
    engine::FolderServer server;
};

} // namespace rvx
