/// Sets the positions of all notes back by a distance while this object exists, so that a press is judged by where the
/// notes were at that moment. Judgements then don't depend on the frame rate.
#pragma once

#include "game/play/field/Movement.h"
#include "game/play/notes/NotesInPlay.h"

namespace rvx {

class PastNotePositions {
public:
    PastNotePositions(GameController& play, float way) : play(play), isBack(way != 0)
    {
        if (isBack)
            AnyNote(play, [way](BoxBase& note) {
                note.boxPosition.y += note.isNoteDownToUp ? -way : way;
                return false;
            });
    }
    ~PastNotePositions()
    {
        if (isBack)
            // not just added again, because the song may have jumped back meanwhile
            play.movement.RefreshNotePositions();
    }
    PastNotePositions(const PastNotePositions&) = delete;

private:
    GameController& play;
    const bool isBack;
};

} // namespace rvx
