/// Weeks that were left half way.
#pragma once

#include "game/chart/Song.h"

#include <string_view>
#include <vector>

namespace rvx {

/// Where a newer list lacks the song with which one was to go on, the next one does.
void FollowKeptRuns(const std::vector<SongRef>& before, const std::vector<SongRef>& now);

// As they are stored, for backups.
bool IsKeptRun(std::string_view key);
/// By songs, then by points.
bool IsFurther(std::string_view run, std::string_view other);
/// A finished week has no run, and is further than any.
bool IsFurtherHere(std::string_view key, std::string_view run);

} // namespace rvx
