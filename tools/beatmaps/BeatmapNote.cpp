/*
 * Switches notes between active and finished for a game that plays them. Held notes let the base
 * class reset the shared state first, then reset their own.
 */
#include "tools/beatmaps/BeatmapNote.h"

namespace rvx::beatmaps {

void BeatmapNote::Activate(int64_t songPosition)
{
    IsActive = true;
    IsFinished = StateFlag = false;
    ActivatedAt = songPosition;
    ProgressTime = 0;
}

void BeatmapNote::Deactivate()
{
    // StartTime and the end time stay, so the note can be activated again.
    IsActive = StateFlag = false;
    IsFinished = true;
    ActivatedAt = ProgressTime = 0;
}

void BeatmapHoldNote::Activate(int64_t songPosition)
{
    BeatmapNote::Activate(songPosition);
    HoldFlagA = HoldFlagB = false;
    HoldTime = 0;
}

void BeatmapHoldNote::Deactivate()
{
    BeatmapNote::Deactivate();
    HoldFlagB = false;
    HoldTime = 0;
}

} // namespace rvx::beatmaps
