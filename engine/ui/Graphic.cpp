/*
 * Describes the basic fields of visible elements, tests points against their rectangle, and widens
 * rectangles that fill the canvas so that they reach the window's edges.
 */
#include "engine/ui/Graphic.h"

#include "engine/graphics/Material.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"

#include <algorithm>

namespace engine {

DESCRIBE(Graphic)
{
    NEEDS_RECT()
    FIELDS(color, material, touchable)
    CALLABLE(SetAlpha)
}

// The current frame counts too. The initial -2 gives false even in frame 0.
bool Graphic::WasShown() const { return shownFrame >= Time::FrameCount() - 1; }

bool Graphic::Contains(Vec2 point) const
{
    Rect rect = GetTransform().LocalRect();
    return point.x >= rect.x && point.x <= rect.Right() && point.y >= rect.y && point.y <= rect.Top();
}

Rect Graphic::ToWindowEdges(const Rect& place, const Rect& screen) const
{
    const Rect shown = Bounds(GetTransform().ToWorld(), place);
    const float slack = std::max(screen.width, screen.height) / 1000;
    const bool isWide = shown.x <= screen.x + slack && shown.Right() >= screen.Right() - slack;
    const bool isHigh = shown.y <= screen.y + slack && shown.Top() >= screen.Top() - slack;
    // Adds twice the size on both sides: x 0 and width 100 become -200 and 500. An empty screen
    // adds nothing.
    const Vec2 beside{isWide && screen.width > 0 ? 2 * place.width : 0,
                      isHigh && screen.height > 0 ? 2 * place.height : 0};
    return {place.x - beside.x, place.y - beside.y, place.width + 2 * beside.x, place.height + 2 * beside.y};
}

} // namespace engine
