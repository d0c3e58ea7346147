/*
 * Registers the fields of a mod's catalogue entry with the engine.
 */
#include "game/content/ModInfo.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(ModInfo) { FIELDS(modId, modName, icon, tags, listWeekId) }

} // namespace rvx
