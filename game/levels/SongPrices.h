/// What the songs of the catalogue cost in free play.
#pragma once

#include "game/chart/Song.h"

#include <vector>

namespace rvx {

/// By their places in it, so another order would take away what the player has sung for nothing: that stays open.
void SetPrices(const std::vector<SongRef>& songs, const std::vector<SongRef>& before);

} // namespace rvx
