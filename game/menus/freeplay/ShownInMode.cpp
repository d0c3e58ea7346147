#include "game/menus/freeplay/ShownInMode.h"

#include "engine/object/Describe.h"
#include "game/levels/LevelController.h"

namespace rvx {

DESCRIBE(ShownInMode) { FIELDS(mode, part) }

void ShownInMode::OnEnabled() { part->SetActive(LevelController::ins && LevelController::ins->gameMode == mode); }

} // namespace rvx
