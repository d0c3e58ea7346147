/// The one place that changes how a play stands. Each change answers whether it has happened: what may follow what
/// stands in the source. What sounds, counts down and takes touches follows from the state.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class PlayState : public PlayPart {
public:
    using PlayPart::PlayPart;

    bool GetReady();     ///< a countdown comes: at the start, or because something has interrupted the play
    bool Begin();        ///< the countdown is over: notes and touches count
    bool Pause();        ///< for the player, or for what covers the play
    bool EndPause();     ///< a countdown comes, unless a hint still waits
    bool WaitForPress(); ///< a hint holds the notes, and touches count
    bool GoOn();         ///< it was followed
    bool Lose();         ///< the health has run out
    bool End();          ///< the song is over, or the play is being left
    void StartAnew();    ///< whatever was before: another song comes in the same scene

private:
    bool Enter(GameState next);
};

} // namespace rvx
