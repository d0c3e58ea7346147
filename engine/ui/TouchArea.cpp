/*
 * Describes an element that adds no fields to its base.
 */
#include "engine/ui/TouchArea.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(TouchArea) { BASES(Graphic) }

} // namespace engine
