/*
 * Gives a window the space beside the play if that is wide enough, or else the room of its base
 * class.
 */
#include "game/ui/layout/BesideLanes.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"

#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(BesideLanes)
{
    BASES(LeastSize)
    FIELDS(places)
}

Rect BesideLanes::Room()
{
    constexpr float SmallestScale = 0.6f;
    const Rect over = LeastSize::Room();
    const Ref<Canvas> canvas = Canvas::Of(GetObject());
    const float beside = canvas ? Camera::ShownBeside().x / canvas->ScaleFactor() : 0;
    // With size.x = 500, 300 units are enough. Places change only when the answer does, because a
    // second Take would save the other place as the usual one.
    const bool wasBeside = std::exchange(isBeside, beside >= size.x * SmallestScale);
    if (isBeside != wasBeside)
        for (OtherPlace& place : places)
            isBeside ? place.Take() : place.Leave();
    return isBeside ? Rect{over.x - beside, over.y, beside, over.height} : over;
}

} // namespace rvx
