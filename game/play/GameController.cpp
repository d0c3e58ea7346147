#include "game/play/GameController.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(GameController) { FIELDS(musicController, healthBar) }

} // namespace rvx
