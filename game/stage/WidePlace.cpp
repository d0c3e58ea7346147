/*
 * Blends an object's position between its upright place, which the first Arrange records, and its
 * wide one, by the share of room beside the screen. Steps only animate `place`; the object follows
 * at the next Arrange.
 */
#include "game/stage/WidePlace.h"

#include "engine/motion/Tween.h"
#include "engine/object/Describe.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(WidePlace) { FIELDS(place) }

float WidePlace::Room()
{
    constexpr float Enough = (16 / 9.0f) / (3 / 4.0f) - 1; // beside the broadest upright screen
    // For example, 300 on each side of a width of 1000 gives 0.6 / 1.37, about 0.44.
    return std::min(1.0f, 2 * Camera::ShownBeside().x / float(Screen::Width()) / Enough);
}

void WidePlace::Arrange(float room)
{
    if (!upright)
        upright = GetTransform().LocalPosition();
    const Vec3 way = Vec3{place, upright->z} - *upright;
    GetTransform().SetLocalPosition(*upright + way * room);
}

void WidePlace::StepTo(Vec2 other)
{
    constexpr float Time = 0.4f;
    // Only the first step records the home, so StepBack returns there even after several steps.
    if (!home)
        home = place;
    KillTweens(this);
    Change(this, &WidePlace::place, other, Time).Ease(Ease::InOutQuad);
}

void WidePlace::StepBack()
{
    if (home)
        StepTo(*home);
}

} // namespace rvx
