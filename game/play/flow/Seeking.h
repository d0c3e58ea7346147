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
    /// The song and its notes come back by so many seconds, as if nothing had happened in them.
    void GoBack(float seconds);

private:
    void RewindMusicBy(float seconds);
};

} // namespace rvx
