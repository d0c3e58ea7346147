/*
 * Lists the fields of an item kind for the engine.
 */
#include "game/progress/rewards/ItemMaster.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(ItemMaster) { FIELDS(id, icon) }

} // namespace rvx
