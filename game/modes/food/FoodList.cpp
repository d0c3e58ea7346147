/*
 * Makes the list of dishes known to the engine as the asset's only field.
 */
#include "game/modes/food/FoodList.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(FoodList) { FIELDS(list) }

} // namespace rvx
