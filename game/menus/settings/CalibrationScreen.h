/// Base class of the two screens that measure how late the player hears the sound. They open over the settings, also
/// over those of a paused play, and pause the background music.
#pragma once

#include "engine/object/Component.h"

#include <string>

namespace rvx {

class CalibrationScreen : public engine::Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override; ///< restarts the measurement if the audio output changes

    /// Returns the delay of all sound that the configuration assumes, in seconds. The measured delay is added to it.
    static float KnownDelay();
    /// Returns how many seconds ago the press of this frame really happened, or 0 if there is none.
    static float AgeOfPress();

protected:
    /// Starts a new measurement, beginning with the stored delay of the current output.
    virtual void Begin() = 0;

private:
    std::string output; ///< the output that is measured
    bool wasBgmPlaying = false;
};

} // namespace rvx
