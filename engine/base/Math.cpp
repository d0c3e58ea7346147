/*
 * Computes the overlap of two rectangles and the upright box around a transformed one.
 */
#include "engine/base/Math.h"

#include <algorithm>

namespace engine {

Rect Intersection(const Rect& a, const Rect& b)
{
    float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    // Rectangles that don't touch get a size of 0, not a negative one.
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x), std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

Rect Bounds(const Affine& toWorld, const Rect& rect)
{
    Vec2 center = toWorld.Apply(rect.Center());
    // A square of size 2 turned by 45 degrees gets 1.41 + 1.41 = 2.83.
    float width = std::abs(toWorld.a * rect.width) + std::abs(toWorld.c * rect.height);
    float height = std::abs(toWorld.b * rect.width) + std::abs(toWorld.d * rect.height);
    return {center.x - width / 2, center.y - height / 2, width, height};
}

} // namespace engine
