/*
 * Switches a part on or off when enabled, by comparing the current game mode. Without a
 * ModeChoice, no mode matches.
 */
#include "game/menus/freeplay/ShownInMode.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "game/levels/ModeChoice.h"

namespace rvx {

DESCRIBE(ShownInMode) { FIELDS(mode, isHidden, isForKeys, part) }

void ShownInMode::OnEnabled()
{
    const bool isInMode = ModeChoice::ins && ModeChoice::ins->gameMode == mode;
    part->SetActive(isInMode != isHidden && !(isForKeys && engine::Input::Get().UsesFingers()));
}

} // namespace rvx
