/// Base of the classes that do the work of GameController, which owns them. Each has its own state and functions.
/// Functions that a game mode may override are members of GameController instead.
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
