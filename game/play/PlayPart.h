/// A subject of the play, with the state and the steps that are its own. The controller owns it. What a mode may change
/// stands in GameController.h, and is called there.
#pragma once

#include "game/play/GameController.h"

namespace rvx {

class PlayPart {
public:
    explicit PlayPart(GameController& play) : play(play) {}
    PlayPart(const PlayPart&) = delete;

protected:
    using ObjectRef = GameController::ObjectRef;
    using Objects = GameController::Objects;
    using NoteRef = GameController::NoteRef;
    using NoteList = GameController::NoteList;
    using CharacterRef = GameController::CharacterRef;
    using MapRef = GameController::MapRef;

    GameController& play;
};

} // namespace rvx
