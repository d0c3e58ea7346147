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
    const Vec3 target = followTarget->transform.Position();
    way += (target - lastTargetPosition).XY() * parallaxEffectMultiplier;
    lastTargetPosition = target;
    GoThere();
}

/// The stage may change its size at any time, and have none at all: then the layer is at its own place.
void ParallaxBackground::GoThere()
{
    const Ref<Object> parent = GetObject().Parent();
    const Vec2 shift = parent ? parent->transform.ToWorld().Inverse().ApplyVector(way) : way;
    if (shift == ownShift)
        return;
    const Vec3 place = GetTransform().LocalPosition();
    GetTransform().SetLocalPosition({place.x + shift.x - ownShift.x, place.y + shift.y - ownShift.y, place.z});
    ownShift = shift;
}

} // namespace rvx
