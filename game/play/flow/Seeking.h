/// Jumps to another position in the song. The notes follow by themselves.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Seeking : public PlayPart {
public:
    using PlayPart::PlayPart;

    void JumpTo(float time);
    void ApplySkippedEvents(float time);
    /// Rewind the song a little after a revival or an interruption. Call RewindMusic first. It doesn't go back further
    /// than the position where the music started.
    void RewindMusic();
    void RewindNotesAfterRollback();
    /// Moves the song and its notes back by this many seconds.
    void GoBack(float seconds);

private:
    void RewindMusicBy(float seconds);
};

} // namespace rvx
