/// The only class that changes the state of a play. Functions return false if the change isn't allowed in the current
/// state. Music, countdown and touches depend on the state.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class PlayState : public PlayPart {
public:
    using PlayPart::PlayPart;

    bool GetReady();     ///< before a countdown: at the start, or after an interruption
    bool Begin();        ///< after the countdown: notes move, and touches count
    bool Pause();        ///< by the player, or because something covers the play
    bool EndPause();     ///< before a countdown, unless a hint still waits
    bool WaitForPress(); ///< a hint stops the notes, but touches count
    bool GoOn();         ///< the player has followed the hint
    bool Lose();         ///< the health has run out
    bool End();          ///< the song is over, or the play is being left
    void StartAnew();    ///< from any state: another song starts in the same scene

private:
    bool Enter(GameState next);
};

} // namespace rvx
