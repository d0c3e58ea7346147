/// The prices of the catalogue's songs in free play.
#pragma once

#include "game/chart/Song.h"

#include <vector>

namespace rvx {

/// Sets the prices by the places of the songs in the list. A new song moves the songs behind it, so that some of them
/// would suddenly cost coins. Songs that were open in the list `before` stay open.
void SetPrices(const std::vector<SongRef>& songs, const std::vector<SongRef>& before);

} // namespace rvx
