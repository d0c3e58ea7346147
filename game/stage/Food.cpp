/*
 * Registers the fields of a dish, which has no behaviour here.
 */
#include "game/stage/Food.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(Food)
{
    FIELDS(foodImage, health, weight, color)
    OPEN_CLASS()
}

} // namespace rvx
