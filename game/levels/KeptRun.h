/// Stored runs: weeks that the player left half way and can continue.
#pragma once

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
/// Returns true if this device's run for `key` is further than `run`. A finished week has no stored run, and counts as
/// further than any.
bool IsFurtherHere(std::string_view key, std::string_view run);

} // namespace rvx
