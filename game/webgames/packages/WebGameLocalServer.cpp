#include "game/webgames/packages/WebGameLocalServer.h"

#include "engine/base/Files.h"
#include "engine/base/Unicode.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

namespace {

constexpr int FirstPort = 20000, PortCount = 2000;
constexpr int Attempts = 32;

} // namespace

int WebGameLocalServer::ComputePreferredPort(std::string_view key)
{
    if (key.empty())
        return FirstPort;
    uint32_t hash = 17;
    for (size_t i = 0; i < key.size();)
        hash = hash * 31 + NextCharacter(key, i);
    return FirstPort + int((hash & 0x7FFFFFFF) % PortCount);
}

Outcome WebGameLocalServer::TryStart(const std::string& packageRootPath, std::string_view portKey)
{
    if (packageRootPath.empty() || !FolderExists(packageRootPath))
        return Error{"Package root path is invalid."};
    std::vector<int> ports;
    for (int i = 0; i < Attempts; ++i)
        ports.push_back(FirstPort + (ComputePreferredPort(portKey) - FirstPort + i) % PortCount);
    return server.Start(packageRootPath, ports);
}

std::string WebGameLocalServer::GetUrl(std::string_view path) const
{
    if (path.empty())
        path = "/index.html";
    return fmt::format("http://127.0.0.1:{}{}{}", server.Port(), path.starts_with('/') ? "" : "/", path);
}

} // namespace rvx
