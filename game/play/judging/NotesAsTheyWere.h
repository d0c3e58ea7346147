/// Shows the notes some way back, for as long as it stands. Judgements don't depend on the frame rate then.
#pragma once

#include "game/play/field/Movement.h"
#include "game/play/notes/NotesInPlay.h"

namespace rvx {

class NotesAsTheyWere {
public:
    NotesAsTheyWere(GameController& play, float way) : play(play), isBack(way != 0)
    {
        if (isBack)
            AnyNote(play, [way](BoxBase& note) {
                note.boxPosition.y += note.isNoteDownToUp ? -way : way;
                return false;
            });
    }
    ~NotesAsTheyWere()
    {
        if (isBack)
            play.movement.RefreshNotePositions(); // the song itself may have gone back meanwhile
    }
    NotesAsTheyWere(const NotesAsTheyWere&) = delete;

private:
    GameController& play;
    const bool isBack;
};

} // namespace rvx
