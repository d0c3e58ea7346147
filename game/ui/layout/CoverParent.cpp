/*
 * Enlarges a picture until it fills its parent in both directions, again whenever the parent's
 * size changes.
 */
#include "game/ui/layout/CoverParent.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CoverParent)
{
    NEEDS_RECT()
    FIELDS(shape, focus)
}

void CoverParent::Arrange()
{
    const Vec2 room = GetObject().Parent()->transform.Size();
    if (room == covered)
        return;
    covered = room;
    RectShape place = *GetTransform().Shape();
    place.anchorMin = place.anchorMax = place.pivot = {0.5f, 0.5f};
    // The larger ratio wins: a 200 x 100 picture in a 300 x 300 room becomes 600 x 300.
    place.sizeDelta = shape * std::max(room.x / shape.x, room.y / shape.y);
    // In that example, focus.x = 0 shifts it by 0.5 * 300 = 150, which aligns the left edges.
    place.anchoredPosition = (Vec2{0.5f, 0.5f} - focus) * (place.sizeDelta - room);
    GetTransform().SetShape(place);
}

} // namespace rvx
