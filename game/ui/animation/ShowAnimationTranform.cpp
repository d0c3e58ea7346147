/*
 * Places an object in the world in a hidden pose and later animates it back, by zoom, shake or
 * movement along one axis. OnCreated must record scale and position before it calls ResetToHidden,
 * because both the hidden pose and the target of the animation are computed from these two values.
 */
#include "game/ui/animation/ShowAnimationTranform.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(ShowAnimationTranform) { BASES(ShowAnimation) }

void ShowAnimationTranform::OnCreated()
{
    originalScale = GetTransform().LocalScale();
    defaultPosition = GetTransform().LocalPosition().XY();
    ResetToHidden();
}

void ShowAnimationTranform::ResetToHidden()
{
    if (IsZoom())
        return GetTransform().SetLocalScale(originalScale * HiddenZoom());
    const Vec2 offset = HiddenOffset();
    Vec3 place = GetTransform().LocalPosition();
    // Only an axis with an offset is written; the other one and z keep their current values.
    if (offset.x != 0)
        place.x = defaultPosition.x + offset.x;
    if (offset.y != 0)
        place.y = defaultPosition.y + offset.y;
    GetTransform().SetLocalPosition(place);
}

void ShowAnimationTranform::PlayShowAnimation()
{
    const Vec2 offset = HiddenOffset();
    if (IsZoom())
        Scale(this, originalScale, timeAnim);
    else if (showAnimType == ShowAnimType::SHAKE)
        ShakeRotate(this, {10, 10, 10}, timeAnim, {.randomness = 45});
    else if (offset.x != 0)
        MoveX(this, defaultPosition.x, timeAnim);
    else if (offset.y != 0)
        MoveY(this, defaultPosition.y, timeAnim);
}

} // namespace rvx
