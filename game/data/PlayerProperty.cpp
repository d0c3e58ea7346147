/*
 * Describes the weapon's scale and offset to the engine's object system.
 */
#include "game/data/PlayerProperty.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(PlayerProperty) { FIELDS(scale, offsetPosition) }

} // namespace rvx
