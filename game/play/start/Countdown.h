/// Counts down to the music.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Countdown : public PlayPart {
public:
    using PlayPart::PlayPart;

    engine::Routine StartCountdown(bool isPause);
    void BreakOff(); ///< whoever lets the play go on counts anew

    engine::RoutineRef countdownRoutine;
    bool introZoomPlayed = false;
    bool bringsStar = false; ///< with the music: a lucky one that was earned before it

private:
    engine::Routine CountdownRoutine(float seconds, bool isPause);
};

} // namespace rvx
