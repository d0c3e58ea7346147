/*
 * Computes what a mask leaves visible; the outer mask must be updated first, or its old rectangle
 * counts.
 */
#include "engine/ui/RectMask.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(RectMask) { NEEDS_RECT() }

void RectMask::Update()
{
    visible = Bounds(GetTransform().ToWorld(), GetTransform().LocalRect());
    if (outer)
        visible = Intersection(visible, outer->visible);
}

} // namespace engine
