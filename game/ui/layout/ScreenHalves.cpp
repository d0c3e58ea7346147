#include "game/ui/layout/ScreenHalves.h"

#include "engine/object/Describe.h"
#include "engine/view/Screen.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ScreenHalves)
{
    NEEDS_RECT()
    FIELDS(first, second, firstSize, secondSize, firstShare, onlyStacked, onlyBeside)
}

void FitInto(const Rect& cell, Object& part, Vec2 least, float largest)
{
    const Vec2 room = cell.Size();
    const float scale = std::min({largest, room.x / least.x, room.y / least.y});
    RectShape shape;
    shape.anchoredPosition = cell.Center();
    shape.sizeDelta = room * (1 / scale);
    part.transform.SetShape(shape);
    part.transform.SetLocalScale({scale, scale, 1});
}

void ScreenHalves::ShowParts(bool isBeside)
{
    for (const Ref<Object>& part : onlyStacked)
        part->SetActive(!isBeside);
    for (const Ref<Object>& part : onlyBeside)
        part->SetActive(isBeside);
}

void ScreenHalves::Arrange()
{
    const Rect room = GetTransform().LocalRect();
    if (room.Size() == arranged)
        return;
    arranged = room.Size();
    Rect one = room, other = room;
    // What a title and buttons leave of an upright screen may be broader than high.
    const bool isBeside = arranged.x > arranged.y && Screen::Width() > Screen::Height();
    if (isBeside) {
        one.width = other.width = arranged.x / 2;
        other.x += one.width;
    } else {
        one.height = std::min(firstShare > 0 ? arranged.y * firstShare : firstSize.y, arranged.y - secondSize.y);
        other.height = arranged.y - one.height;
        one.y += other.height;
    }
    FitInto(one, *first, firstSize);
    FitInto(other, *second, secondSize);
    ShowParts(isBeside);
}

} // namespace rvx
