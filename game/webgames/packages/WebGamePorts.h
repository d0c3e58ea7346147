/// Gives each web game a port that never changes, because the browser stores a page's data by its address.
#pragma once

#include <string_view>
#include <vector>

namespace rvx {

/// Returns the ports on which a game may be served, the best one first. The others are used if another program has
/// taken the first one; the game then doesn't find its stored data. They don't belong to other games.
std::vector<int> PortsOf(std::string_view cacheKey);
/// If the game has no port of its own yet, stores this one, even if the game would have preferred another.
void KeepPort(std::string_view cacheKey, int port);

} // namespace rvx
