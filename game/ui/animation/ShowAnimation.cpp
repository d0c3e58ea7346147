/*
 * Moves, scales, turns or fades an element between a hidden and a shown state. OnCreated records
 * the scale and position at rest, and targets are computed from these, not from current values, so
 * an interrupted animation doesn't shift the next one. Moves and zooms need the hidden state to be
 * set before they show the element, because their tweens are given only an end value.
 */
#include "game/ui/animation/ShowAnimation.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/ui/InterfaceTweens.h"

namespace rvx {

using namespace engine;
using Type = ShowAnimation::ShowAnimType;

DESCRIBE_ENUM(ShowAnimation::ShowAnimType, ZOOM_IN, ZOOM_OUT, SHAKE, MOVE_FROM_BOTTOM, MOVE_FROM_TOP, MOVE_FROM_LEFT,
              MOVE_FROM_RIGHT, FADE)

DESCRIBE(ShowAnimation)
{
    FIELDS(showAnimType, timeAnim, delayTime, maxZoom, minZoom, maxWidth, maxHeight)
    CALLABLE(PlayShowAnimation, HideAnimation, ResetToHidden)
}

void ShowAnimation::OnCreated()
{
    originalScale = GetTransform().LocalScale();
    // Without a rect this stays false, and showing, hiding and resetting all do nothing.
    hasRect = GetTransform().Shape() != nullptr;
    if (!hasRect)
        return;
    // Must be stored before ResetToHidden, which moves the element away from this place.
    defaultPosition = GetTransform().Shape()->anchoredPosition;
    ResetToHidden();
}

// The offset points to the side that the element comes from. With maxHeight 200 and a final y of
// 50, MOVE_FROM_BOTTOM hides it at 50 - 200 = -150. Types that don't move get zero.
Vec2 ShowAnimation::HiddenOffset() const
{
    switch (showAnimType) {
    case Type::MOVE_FROM_BOTTOM:
        return {0, -maxHeight};
    case Type::MOVE_FROM_TOP:
        return {0, maxHeight};
    case Type::MOVE_FROM_LEFT:
        return {-maxWidth, 0};
    case Type::MOVE_FROM_RIGHT:
        return {maxWidth, 0};
    default:
        return {};
    }
}

float ShowAnimation::HiddenZoom() const { return showAnimType == Type::ZOOM_IN ? maxZoom : minZoom; }

void ShowAnimation::ResetToHidden()
{
    if (!hasRect)
        return;
    switch (showAnimType) {
    case Type::ZOOM_IN:
    case Type::ZOOM_OUT:
        return GetTransform().SetLocalScale(originalScale * HiddenZoom());
    // A shake ends where it began, so there is no hidden state to set.
    case Type::SHAKE:
        return;
    case Type::FADE:
        if (Ref<Image> image = Get<Image>())
            image->SetAlpha(1);
        return;
    default:
        break;
    }
    // Sets only one axis, because other code may have moved the element along the other one.
    RectShape shape = *GetTransform().Shape();
    if (showAnimType == Type::MOVE_FROM_LEFT || showAnimType == Type::MOVE_FROM_RIGHT)
        shape.anchoredPosition.x = defaultPosition.x + HiddenOffset().x;
    else
        shape.anchoredPosition.y = defaultPosition.y + HiddenOffset().y;
    GetTransform().SetShape(shape);
}

Tween ShowAnimation::Animate(bool isShowing)
{
    switch (showAnimType) {
    case Type::ZOOM_IN:
    case Type::ZOOM_OUT:
        return Scale(this, originalScale * (isShowing ? 1 : HiddenZoom()), timeAnim);
    case Type::SHAKE:
        // Hiding has nothing to shake, so it gets an empty tween, on which HideAnimation still
        // calls Unscaled.
        return isShowing ? ShakeRotate(this, {0, 0, 10}, timeAnim, {.randomness = 45}) : Tween();
    case Type::MOVE_FROM_BOTTOM:
    case Type::MOVE_FROM_TOP:
        return MoveAnchoredY(this, defaultPosition.y + (isShowing ? 0 : HiddenOffset().y), timeAnim);
    case Type::MOVE_FROM_LEFT:
    case Type::MOVE_FROM_RIGHT:
        return MoveAnchoredX(this, defaultPosition.x + (isShowing ? 0 : HiddenOffset().x), timeAnim);
    case Type::FADE:
        if (Ref<Image> image = Get<Image>())
            return Fade(image, isShowing ? 1 : 0, timeAnim);
        return {};
    }
    return {};
}

void ShowAnimation::PlayShowAnimation()
{
    // The delay applies only to showing; hiding begins at once. Both ignore the time scale, so
    // they run while it is 0.
    if (hasRect)
        Animate(true).Delay(delayTime).Unscaled();
}

void ShowAnimation::HideAnimation()
{
    if (hasRect)
        Animate(false).Unscaled();
}

} // namespace rvx
