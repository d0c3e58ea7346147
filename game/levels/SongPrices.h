/// What the songs of the catalogue cost in free play.
#pragma once

#include "game/chart/Song.h"

#include <vector>

namespace rvx {

/// By their places in it, so a new song would take away what was open behind it: that stays open.
void SetPrices(const std::vector<SongRef>& songs, const std::vector<SongRef>& before);

} // namespace rvx
