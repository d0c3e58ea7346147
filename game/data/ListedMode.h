/// In which list of songs one sees what was won in a mode. Whether notes fall or rise is a choice for a song, and a
/// song of the story or of an event is the same one elsewhere: none of them has a list of its own.
#pragma once

#include "game/data/GameMode.h"

namespace rvx {

constexpr GameMode ListedMode(GameMode mode)
{
    switch (mode) {
    case GameMode::StoryMode:
    case GameMode::StoryModeNoteUp:
    case GameMode::EventMode:
    case GameMode::FreePlayNoteUp:
        return GameMode::FreePlay;
    case GameMode::FreePlayNoteUpLandscape:
        return GameMode::FreePlayLandscape;
    default:
        return mode;
    }
}

} // namespace rvx
