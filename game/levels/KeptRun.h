/// Stored runs: weeks that the player left half way and can continue.
#pragma once

#include "engine/base/Settings.h"
#include "game/chart/Song.h"

#include <string_view>
#include <vector>

namespace rvx {

/// Corrects the stored runs after the song list has changed. If the song at which a run would continue is gone, the run
/// continues at the next song of its week.
void FollowKeptRuns(const std::vector<SongRef>& before, const std::vector<SongRef>& now);

// For backups, which contain runs as text
bool IsKeptRun(std::string_view key);
/// Returns true if `run` has reached a later song than `other`, or the same song with more points.
bool IsFurther(std::string_view run, std::string_view other);
/// Returns true if the week of this run is finished in this progress.
bool IsWeekOfRunFinished(std::string_view key, const engine::Settings& progress);

} // namespace rvx
