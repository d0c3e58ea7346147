#include "game/play/camera/ParallaxBackground.h"

#include "engine/object/Describe.h"
#include "game/play/GameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(ParallaxBackground)
{
    OPEN_CLASS()
    FIELDS(parallaxEffectMultiplier)
    CALLABLE(SetValue)
}

/// After all that may have moved the stage in this frame, so the layer never lags behind.
void ParallaxBackground::OnLateFrame()
{
    if (!GameController::THIS)
        return;
    if (!followTarget) {
        followTarget = GameController::THIS->background;
        if (followTarget)
            lastTargetPosition = followTarget->transform.Position();
        return;
    }
    const Vec3 target = followTarget->transform.Position(), way = target - lastTargetPosition;
    if (way.x == 0 && way.y == 0)
        return;
    const Vec3 place = GetTransform().Position();
    GetTransform().SetPosition(
        {place.x + way.x * parallaxEffectMultiplier, place.y + way.y * parallaxEffectMultiplier, place.z});
    lastTargetPosition = target;
}

} // namespace rvx
