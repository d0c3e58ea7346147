/// The screen to which a play and its result return.
#pragma once

#include "game/data/GameMode.h"
#include "game/ui/SceneNames.h"

namespace rvx {

/// Returns the screen on which the mode's songs are chosen.
inline std::string SceneAfterPlay(GameMode mode)
{
    return mode == GameMode::EventMode       ? std::string(SceneNames::SCENE_EVENT_REGULAR)
           : mode == GameMode::CharacterTest ? "SelectCharacter"
                                             : SceneNames::SCENE_MODE_SELECT();
}

} // namespace rvx
