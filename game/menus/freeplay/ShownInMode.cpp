#include "game/menus/freeplay/ShownInMode.h"

#include "engine/object/Describe.h"
#include "game/levels/LevelController.h"

namespace rvx {

DESCRIBE(ShownInMode) { FIELDS(mode, isHidden, part) }

void ShownInMode::OnEnabled()
{
    const bool isInMode = LevelController::ins && LevelController::ins->gameMode == mode;
    part->SetActive(isInMode != isHidden);
}

} // namespace rvx
