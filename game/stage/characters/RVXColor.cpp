/*
 * Registers the tint's four channels and its duration with the engine.
 */
#include "game/stage/characters/RVXColor.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(RVXColor)
{
    FIELDS(r, g, b, a, time)
    OPEN_CLASS()
}

} // namespace rvx
