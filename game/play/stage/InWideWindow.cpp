/*
 * Switches a part of the stage between its usual and its wide look, and back again.
 */
#include "game/play/stage/InWideWindow.h"

#include "engine/object/Describe.h"
#include "engine/view/SpriteRenderer.h"

namespace rvx {

using namespace engine;

DESCRIBE(InWideWindow)
{
    OPEN_CLASS()
    FIELDS(shift, sprite, places)
}

void InWideWindow::Use(bool isWide)
{
    // A repeated call must stop here, or the shift would add up.
    if (isWide == std::exchange(isUsed, isWide))
        return;
    const Vec3 way{shift.x, shift.y, 0};
    GetTransform().SetLocalPosition(GetTransform().LocalPosition() + (isWide ? way : way * -1));
    // The field keeps the replaced sprite, so the next swap restores it.
    if (const Ref<SpriteRenderer> renderer = Get<SpriteRenderer>(); renderer && sprite)
        std::swap(renderer->sprite, sprite);
    for (OtherPlace& place : places)
        isWide ? place.Take() : place.Leave();
}

} // namespace rvx
