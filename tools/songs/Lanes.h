/// Chooses lanes by pitch. Lanes 0 and 1 are for the left thumb, 2 and 3 for the right one.
#pragma once

#include <span>

namespace rvx::songs {

struct LaneNote {
    double start = 0; ///< seconds
    int pitch = 60;
    int fixed = -1; ///< the lane that the composer has set, or -1
    int lane = 0;   ///< the result
};

constexpr int laneCount = 4;
constexpr int ThumbOf(int lane) { return lane / 2; }

/// Chooses the lanes of a whole phrase. Where possible, higher notes are further right, notes of the same pitch have
/// the same lane, and the thumbs alternate.
void ChooseLanes(std::span<LaneNote> phrase);

} // namespace rvx::songs
