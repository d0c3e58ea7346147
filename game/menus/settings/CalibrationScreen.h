/// Base of the two screens that measure how late the player hears the sound. They lie over the settings, also over
/// those of a paused play, and have the sound for themselves meanwhile.
#pragma once

#include "engine/object/Component.h"

#include <string>

namespace rvx {

class CalibrationScreen : public engine::Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override; ///< begins anew when the sound comes out of something else

    /// Seconds by which the game itself expects all sound to be late: what is measured comes on top.
    static float KnownDelay();
    /// Seconds since the press of this frame really happened. 0 without one.
    static float AgeOfPress();

protected:
    /// A new measurement, from the delay that is stored for the output in use.
    virtual void Begin() = 0;

private:
    std::string output; ///< for which it is measured
    bool wasBgmPlaying = false;
};

} // namespace rvx
