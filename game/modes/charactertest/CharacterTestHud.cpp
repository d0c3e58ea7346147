/*
 * Describes the unchanging health bar to the engine as a HealthBar.
 */
#include "game/modes/charactertest/CharacterTestHud.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(CharacterTestHealthBar) { BASES(HealthBar) }

} // namespace rvx
