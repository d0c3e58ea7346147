/// Weeks that were left half way.
#pragma once

#include "game/chart/Song.h"

#include <vector>

namespace rvx {

/// Where a newer list lacks the song with which one was to go on, the next one does.
void FollowKeptRuns(const std::vector<SongRef>& before, const std::vector<SongRef>& now);

} // namespace rvx
