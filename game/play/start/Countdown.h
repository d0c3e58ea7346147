/// Counts down to the music.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Countdown : public PlayPart {
public:
    using PlayPart::PlayPart;

    /// Anew: one that is under way ends.
    void Begin(bool isPause);
    void BreakOff(); ///< whoever lets the play go on begins anew

    engine::RoutineRef countdownRoutine; ///< up to the music
    bool introZoomPlayed = false;
    bool bringsStar = false; ///< with the music: a lucky one that was earned before it

private:
    engine::Routine StartCountdown(bool isPause);
    engine::Routine CountdownRoutine(float seconds, bool isPause);
};

} // namespace rvx
