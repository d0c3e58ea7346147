// Handles touches on a place of the stage.
#include "engine/object/Time.h"
#include "engine/ui/Pointer.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/modes/loops/LoopGestureHints.h"
#include "game/modes/loops/MusicLoopGameController.h"

namespace rvx {

using namespace engine;

// Needs an existing controller. OnFrame checks the instance before it comes here.
static MusicLoopGameController& Game() { return *MusicLoopGameController::instance; }

bool LoopCharacterSlot::IsUnder(Vec2 screenPoint) const
{
    // Only the first collider at the point counts, so where places overlap just one of them
    // reacts.
    return Game().mapCamera && boxCollider2D &&
           FirstColliderAt(screenPoint, *Game().mapCamera).collider == boxCollider2D;
}

/// Follows the first finger. If the finger disappears, moves over the interface, or touches are no longer allowed, a
/// singer that was held stops playing alone.
void LoopCharacterSlot::OnFrame()
{
    if (!MusicLoopGameController::instance)
        return;
    const std::vector<Touch>& touches = Input::Get().Touches();
    if (!Game().TakesTouches() || touches.empty() || PointerOverUi(touches.front().finger)) {
        // The exchange clears the mark at once, so the solo ends a single time and not in each
        // further frame without a usable touch.
        if (std::exchange(isTouching, false) && isLongTouch)
            Game().SetCharacterSoloState(this, false);
        return;
    }
    const Touch touch = touches.front();
    if (IsUnder(touch.position)) {
        Follow(touch);
    } else if (isTouching) {
        // A finger that slides off the place counts as released there, so a fast swipe that ends
        // outside is still noticed.
        Release(touch.position);
    }
}

void LoopCharacterSlot::Follow(const Touch& touch)
{
    switch (touch.phase) {
    case TouchPhase::Began:
        isTouching = true;
        isLongTouch = false;
        touchStartPosition = touch.position;
        touchStartTime = Time::Now();
        break;
    case TouchPhase::Moved:
        if (isTouching && !isLongTouch && (touch.position - touchStartPosition).Length() > swipeThreshold)
            Swipe(touch.position - touchStartPosition);
        break;
    case TouchPhase::Stationary:
        // Checked only while the finger rests. The time runs from the first contact, so a finger
        // that moved a little can become a long touch in the first frame in which it is still.
        CheckLongTouch();
        break;
    case TouchPhase::Ended:
    case TouchPhase::Cancelled:
        if (isTouching)
            Release(touch.position);
    }
}

/// After a long touch, lets the singer play alone while the finger stays down.
void LoopCharacterSlot::CheckLongTouch()
{
    if (!isTouching || isLongTouch || Time::Now() - touchStartTime < longTouchDuration)
        return;
    // Set even on an empty place. Release then asks to end a solo that never began, which unmutes
    // all singers.
    isLongTouch = true;
    if (!icon)
        return;
    Game().SetCharacterSoloState(this, true);
    LoopGestureHints::OnDone(LoopGesture::Solo);
}

void LoopCharacterSlot::Release(Vec2 position)
{
    isTouching = false;
    const Vec2 way = position - touchStartPosition;
    // A long touch is tested first, so however far the finger has moved since, lifting it only
    // ends the solo.
    if (isLongTouch)
        Game().SetCharacterSoloState(this, false);
    else if (way.Length() < swipeThreshold)
        OnClick();
    else
        Swipe(way);
}

void LoopCharacterSlot::Swipe(Vec2 way)
{
    // Only downward movement counts: (0, -50) sends the singer away, (0, 50) does nothing.
    if (!icon || way.y >= 0)
        return;
    icon->OnClick();
    Game().SelectSlot(this);
    LoopGestureHints::OnDone(LoopGesture::SendAway);
}

} // namespace rvx
