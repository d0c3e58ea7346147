/// Which lane a pitch falls into: lanes 0 and 1 are the left thumb's, 2 and 3 the right one's.
#pragma once

#include <span>

namespace rvx::songs {

struct LaneNote {
    double start = 0; ///< seconds
    int pitch = 60;
    int fixed = -1; ///< the composer's own choice
    int lane = 0;   ///< the answer
};

constexpr int laneCount = 4;
constexpr int ThumbOf(int lane) { return lane / 2; }

/// Chooses the lanes of a phrase together: higher is further right, one pitch is one lane, and the thumbs take turns.
void ChooseLanes(std::span<LaneNote> phrase);

} // namespace rvx::songs
