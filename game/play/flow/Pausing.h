/// Lets the stage stand still, and go on.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Pausing : public PlayPart {
public:
    using PlayPart::PlayPart;

    void PauseStageVideos();
    void PlayStageVideos();
    void RestoreAnimators();
    void OnAudioChangeConfirmed();

    std::map<uint64_t, float> pausedAnimatorSpeeds; ///< by instance
};

} // namespace rvx
