/// Base of the two screens that measure how late the player hears the sound. They lie over the settings, also over
/// those of a paused play, and have the sound for themselves meanwhile.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class CalibrationScreen : public engine::Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

    /// Seconds by which the game itself expects all sound to be late: what is measured comes on top.
    static float KnownDelay();
    /// Seconds since the press of this frame really happened. 0 without one.
    static float AgeOfPress();

private:
    bool wasBgmPlaying = false;
};

} // namespace rvx
