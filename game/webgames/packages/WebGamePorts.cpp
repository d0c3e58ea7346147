/*
 * Keeps a stored list of which game has which port. PortsOf offers a game its own port first and
 * then free ones, and KeepPort stores the port on which a game without one was first served. Both
 * go through ReadPorts, which fills an empty list from the games used before.
 */
#include "game/webgames/packages/WebGamePorts.h"

#include "engine/object/Describe.h"
#include "game/data/OwnKeys.h"
#include "game/webgames/StoredList.h"
#include "game/webgames/packages/WebGameCacheRegistry.h"
#include "game/webgames/packages/WebGameLocalServer.h"

#include <algorithm>

namespace rvx {

using namespace engine;

namespace {

// The most ports that PortsOf returns.
constexpr size_t Attempts = 32;

struct WebGamePort {
    void Describe(Describer&);
    std::string cacheKey;
    int port = 0;
};

struct WebGamePortCollection {
    void Describe(Describer&);
    std::vector<WebGamePort> ports;
};

/// Reads the ports of all games. If none are stored yet, games that were used before keep the port under which their
/// data lies, even if two games share it.
WebGamePortCollection ReadPorts()
{
    auto stored = ReadStored<WebGamePortCollection>(WebGamePortsKey);
    if (!stored.ports.empty())
        return stored;
    for (const std::string& game : WebGameCacheRegistry().UsedCacheKeys())
        stored.ports.push_back({game, WebGameLocalServer::ComputePreferredPort(game)});
    WriteStored(WebGamePortsKey, stored);
    return stored;
}

} // namespace

DESCRIBE(WebGamePort) { FIELDS(cacheKey, port) }
DESCRIBE(WebGamePortCollection) { FIELDS(ports) }

std::vector<int> PortsOf(std::string_view cacheKey)
{
    const WebGamePortCollection stored = ReadPorts();
    const auto own = std::ranges::find(stored.ports, cacheKey, &WebGamePort::cacheKey);
    const bool isKnown = own != stored.ports.end();
    std::vector<int> ports;
    // Added without a check for other owners, because games from before the list may share a port.
    if (isKnown)
        ports.push_back(own->port);
    const int first = isKnown ? own->port : WebGameLocalServer::ComputePreferredPort(cacheKey);
    for (int i = 0; i < WebGameLocalServer::PortCount && ports.size() < Attempts; ++i) {
        // Counts up from the first port and starts again after the last: with 21999 as the first,
        // the next is 20000 + (1999 + 1) % 2000 = 20000.
        const int port =
            WebGameLocalServer::FirstPort + (first - WebGameLocalServer::FirstPort + i) % WebGameLocalServer::PortCount;
        // This also skips the game's own port, which is already in the list.
        if (std::ranges::count(stored.ports, port, &WebGamePort::port) == 0)
            ports.push_back(port);
    }
    return ports;
}

void KeepPort(std::string_view cacheKey, int port)
{
    WebGamePortCollection stored = ReadPorts();
    // A game that had to use another port this time keeps its old one, and so finds its data again
    // next time.
    if (std::ranges::count(stored.ports, cacheKey, &WebGamePort::cacheKey) > 0)
        return;
    stored.ports.push_back({std::string(cacheKey), port});
    WriteStored(WebGamePortsKey, stored);
}

} // namespace rvx
