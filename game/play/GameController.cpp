#include "game/play/GameController.h"

#include "engine/object/Describe.h"
#include "game/chart/MapData.h"

namespace rvx {

DESCRIBE(GameController) { FIELDS(musicController, mapData, background, healthBar) }

} // namespace rvx
