/*
 * Registers the stage list and the switching state, and does no switching.
 */
#include "game/stage/AllModLoader.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(AllModLoader)
{
    FIELDS(listMapId, mapPoolSize)
    RUNTIME(isLoadMapDone, currentIndex, isSwitching)
    OPEN_CLASS()
}

} // namespace rvx
