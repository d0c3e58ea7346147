/// Jumps to another place in the song. The notes follow by themselves.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Seeking : public PlayPart {
public:
    using PlayPart::PlayPart;

    void JumpTo(float time);
    void MakeUpForEvents(float time);
    /// After a fright the player gets some of the song again. The music goes back first, at most to where it began.
    void RewindMusic();
    void RewindNotesAfterRollback();
    /// Notes that are shown earlier from now on get so many seconds back: what was still to come isn't missed.
    void MakeUpForDelay(float seconds);

private:
    void RewindMusicBy(float seconds);
};

} // namespace rvx
