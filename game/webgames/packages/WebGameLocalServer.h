/// Serves one installed package to the web view, on the port of its game (WebGamePorts.h), or on another one if that is
/// taken.
#pragma once

#include "engine/net/FolderServer.h"

#include <string>
#include <string_view>

namespace rvx {

class WebGameLocalServer {
public:
    /// Serves this folder instead of the previous one. If the folder doesn't exist, the previous one is still served.
    engine::Outcome TryStart(const std::string& packageRootPath, std::string_view portKey);
    void Stop() { server.Stop(); }
    std::string GetUrl(std::string_view path) const;

    static constexpr int FirstPort = 20000, PortCount = 2000;
    /// Two games may have the same preferred port.
    static int ComputePreferredPort(std::string_view key);

private:
    engine::FolderServer server;
};

} // namespace rvx
