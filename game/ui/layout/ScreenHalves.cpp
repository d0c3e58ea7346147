#include "game/ui/layout/ScreenHalves.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Screen.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(ScreenHalves)
{
    NEEDS_RECT()
    FIELDS(first, second, firstSize, secondSize, firstShare, firstWide, firstHigher, secondWide, shareWide,
           largestLying, staysStacked, placesWide, onlyStacked, onlyBeside)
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

void ScreenHalves::ShowParts(bool isWide)
{
    for (const Ref<Object>& part : onlyStacked)
        part->SetActive(!isWide);
    for (const Ref<Object>& part : onlyBeside)
        part->SetActive(isWide);
    if (std::exchange(wasLying, isWide) != isWide)
        for (OtherPlace& place : placesWide)
            isWide ? place.Take() : place.Leave();
}

static float ScaleIn(const Rect& cell, Vec2 least) { return std::min(cell.width / least.x, cell.height / least.y); }

/// Returns the largest scale of a half. In windows wider than 16:9 it stays as in one of 16:9, because a larger half
/// would show less of its list.
float ScreenHalves::LargestBeside(const Rect& cell, Vec2 least) const
{
    const float usualShare = std::min(1.0f, 16 / 9.0f * float(Screen::Height()) / float(Screen::Width()));
    return std::min(largestLying, cell.width * usualShare / least.x);
}

/// Returns whether the room counts as wide. What a title and buttons leave of an upright screen doesn't, even if it is
/// wider than high. An element that covers the whole of a wide window does, even if the play below it is an upright
/// strip.
bool ScreenHalves::IsWide(const Rect& room) const
{
    if (room.width <= room.height || Screen::Width() > Screen::Height())
        return room.width > room.height;
    const auto edge = [this](float x) { return Canvas::ScreenPoint(GetObject(), {x, 0}).x; };
    return Canvas::Of(GetObject()) && edge(room.Right()) - edge(room.x) > 1.1f * float(Screen::Width());
}

void ScreenHalves::Arrange()
{
    const Rect room = GetTransform().LocalRect();
    if (room.Size() == arranged)
        return;
    arranged = room.Size();
    Rect one = room, other = room;
    const bool isWide = IsWide(room);
    Vec2 firstLeast = isWide && firstWide != Vec2() ? firstWide : firstSize;
    const Vec2 secondLeast = isWide && secondWide != Vec2() ? secondWide : secondSize;
    const bool isBeside = isWide && !staysStacked;
    if (isBeside) {
        one.width = arranged.x * shareWide;
        other.width = arranged.x - one.width;
        other.x += one.width;
        if (firstHigher != Vec2() && ScaleIn(one, firstHigher) > ScaleIn(one, firstLeast))
            firstLeast = firstHigher;
    } else {
        const float share = isWide ? shareWide : firstShare;
        one.height = std::min(share > 0 ? arranged.y * share : firstLeast.y, arranged.y - secondLeast.y);
        other.height = arranged.y - one.height;
        one.y += other.height;
    }
    FitInto(one, *first, firstLeast, isBeside ? LargestBeside(one, firstLeast) : 1);
    FitInto(other, *second, secondLeast, isBeside ? LargestBeside(other, secondLeast) : 1);
    ShowParts(isWide);
}

} // namespace rvx
