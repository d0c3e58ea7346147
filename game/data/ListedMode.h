/// Returns the mode in whose list of songs the results of a mode are shown. Some modes have no list of their own:
/// rising notes are only an option of a song, and songs of the story and of events are the same as in free play.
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
