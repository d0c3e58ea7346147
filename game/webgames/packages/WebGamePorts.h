/// Pages keep their data by address, so each game has a port of its own, for good.
#pragma once

#include <string_view>
#include <vector>

namespace rvx {

/// Those on which a game may be served, the best first. All but the first are for when somebody else has taken it; what
/// the game has kept isn't there. None belongs to another game.
std::vector<int> PortsOf(std::string_view cacheKey);
/// The one on which it is served at first becomes its own, even if it would have preferred another one.
void KeepPort(std::string_view cacheKey, int port);

} // namespace rvx
