#include "engine/ui/DoubleClick.h"

#include "engine/object/Time.h"
#include "engine/view/Screen.h"

#include <algorithm>

namespace engine {

/// The largest distance between the two clicks, as a fraction of the screen's shorter side.
static constexpr float SamePlace = 0.03f;

DoubleClick& DoubleClick::Get()
{
    static DoubleClick clicks;
    return clicks;
}

void DoubleClick::First(const Ref<Object>& newTaker, Vec2 at)
{
    taker = newTaker;
    place = at;
    time = Time::RealNow();
}

bool DoubleClick::IsMisplacedSecondClick(const Object& nextTaker, Vec2 at) const
{
    const Vec2 screen = Screen::Size();
    const bool isSecond =
        Time::RealNow() < time + Seconds && (at - place).Length() < SamePlace * std::min(screen.x, screen.y);
    return isSecond && (!taker || &*taker != &nextTaker);
}

void DoubleClick::Changed(const Object& content)
{
    if (taker && taker->IsBelow(content))
        taker.Reset();
}

} // namespace engine
