/// Lets the stage stand still, and go on.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Pausing : public PlayPart {
public:
    using PlayPart::PlayPart;

    /// For a pause that comes before the play's own part of a frame: what the player has pressed until then counts.
    /// False when that has ended the play.
    bool TakeLastPresses();
    void PauseStageVideos();
    void PlayStageVideos();
    void RestoreAnimators();
    void OnAudioChangeConfirmed();

    std::map<uint64_t, float> pausedAnimatorSpeeds; ///< by instance
    long playedFrame = -1;                          ///< the last one whose presses were taken
};

} // namespace rvx
