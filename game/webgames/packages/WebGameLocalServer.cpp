/*
 * Chooses the port for a game's package and builds the addresses of its pages. TryStart offers the
 * server the ports from PortsOf and stores the one that it got, and GetUrl then uses the server's
 * current port.
 */
#include "game/webgames/packages/WebGameLocalServer.h"

#include "engine/base/Files.h"
#include "engine/base/Unicode.h"
#include "game/webgames/packages/WebGamePorts.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

int WebGameLocalServer::ComputePreferredPort(std::string_view key)
{
    if (key.empty())
        return FirstPort;
    // The key "a" gives 17 * 31 + 97 = 624, so port 20624. ReadPorts uses this for games from
    // before ports were stored, so another formula would separate them from their data.
    uint32_t hash = 17;
    for (size_t i = 0; i < key.size();)
        hash = hash * 31 + NextCharacter(key, i);
    return FirstPort + int((hash & 0x7FFFFFFF) % PortCount);
}

Outcome WebGameLocalServer::TryStart(const std::string& packageRootPath, std::string_view portKey)
{
    if (packageRootPath.empty() || !FolderExists(packageRootPath))
        return Error{"Package root path is invalid."};
    Outcome started = server.Start(packageRootPath, PortsOf(portKey));
    if (started)
        KeepPort(portKey, server.Port());
    return started;
}

std::string WebGameLocalServer::GetUrl(std::string_view path) const
{
    if (path.empty())
        path = "/index.html";
    return fmt::format("http://127.0.0.1:{}{}{}", server.Port(), path.starts_with('/') ? "" : "/", path);
}

} // namespace rvx
