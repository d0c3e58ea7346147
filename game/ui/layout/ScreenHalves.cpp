#include "game/ui/layout/ScreenHalves.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ScreenHalves)
{
    NEEDS_RECT()
    FIELDS(first, second, firstSize, secondSize, firstShare)
}

static void Fit(Object& half, Vec2 least, const Rect& cell)
{
    const Vec2 room = cell.Size();
    const float scale = std::min({1.0f, room.x / least.x, room.y / least.y});
    RectShape shape;
    shape.anchoredPosition = cell.Center();
    shape.sizeDelta = room * (1 / scale);
    half.transform.SetShape(shape);
    half.transform.SetLocalScale({scale, scale, 1});
}

void ScreenHalves::Arrange()
{
    const Rect room = GetTransform().LocalRect();
    if (room.Size() == arranged)
        return;
    arranged = room.Size();
    Rect one = room, other = room;
    if (arranged.x > arranged.y) {
        one.width = other.width = arranged.x / 2;
        other.x += one.width;
    } else {
        one.height = firstShare > 0 ? arranged.y * firstShare : std::min(firstSize.y, arranged.y - secondSize.y);
        other.height = arranged.y - one.height;
        one.y += other.height;
    }
    Fit(*first, firstSize, one);
    Fit(*second, secondSize, other);
}

} // namespace rvx
