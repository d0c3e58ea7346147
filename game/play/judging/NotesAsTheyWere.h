/// Shows the notes some way back, for as long as it stands. Judgements don't depend on the frame rate then.
#pragma once

#include "game/play/notes/NotesInPlay.h"

namespace rvx {

class NotesAsTheyWere {
public:
    NotesAsTheyWere(GameController& play, float way) : play(play), way(way) { Shift(way); }
    ~NotesAsTheyWere() { Shift(-way); }
    NotesAsTheyWere(const NotesAsTheyWere&) = delete;

private:
    void Shift(float distance)
    {
        if (distance != 0)
            AnyNote(play, [distance](BoxBase& note) {
                note.boxPosition.y += note.isNoteDownToUp ? -distance : distance;
                return false;
            });
    }

    GameController& play;
    const float way;
};

} // namespace rvx
