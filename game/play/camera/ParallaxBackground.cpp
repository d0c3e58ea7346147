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

/// Runs as a late hook, after routines and tweens have moved the stage, so that the layer doesn't lag one frame behind.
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

/// Converts the way into units of the parent anew in each frame, because the stage can change its size. If the stage
/// has the size 0, the layer returns to its own place.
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
