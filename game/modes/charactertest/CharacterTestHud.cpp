#include "game/modes/charactertest/CharacterTestHud.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(CharacterTestGameUI) { BASES(GameUI) }
DESCRIBE(CharacterTestHealthBar) { BASES(HealthBar) }

} // namespace rvx
