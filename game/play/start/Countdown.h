/// Counts down before the music starts.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Countdown : public PlayPart {
public:
    using PlayPart::PlayPart;

    /// Starts the countdown. Cancels one that is already running.
    void Begin(bool isPause);
    void BreakOff(); ///< cancels the countdown; call Begin to continue the play

    engine::RoutineRef countdownRoutine; ///< runs until the music starts
    bool introZoomPlayed = false;
    bool bringsStar = false; ///< a lucky star was earned before the music, and falls when it starts

private:
    engine::Routine StartCountdown(bool isPause);
    engine::Routine CountdownRoutine(float seconds, bool isPause);
};

} // namespace rvx
