/*
 * Keeps the life cycle that all lucky items share. Init makes an item catchable, and OnActivate
 * starts its effect and notes the time. OnFrame ends the effect when the time is up, while End
 * takes away an item that wasn't caught. Subclasses clear isStarted at a catch, so that the item
 * is free for reuse once the effect is over.
 */
#include "game/play/lucky/LuckyItem.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/SizeWatch.h"
#include "engine/view/Camera.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/lucky/LuckyItemManager.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(LuckyItemType, DuzorAvoz, DuzorAvozItemBoost)

DESCRIBE(LuckyItemInfo)
{
    FIELDS(type, numberItemMax, probabilityActive, timeActivating, itemPrefab, scoreBoostRate)
    FIELDS(isNotLoseHpWhenTouchWrong, isNotLoseHPWhenMissNote)
}

DESCRIBE(LuckyItem)
{
    FIELDS(offsetTouchX, offsetTouchY)
    RUNTIME(isStarted, isActivated)
    CALLABLE(OnActivate)
}

void LuckyItem::Init(std::shared_ptr<LuckyItemInfo> kind)
{
    info = std::move(kind);
    isStarted = true;
    isActivated = false;
}

void LuckyItem::OnActivate()
{
    // A second call during the effect changes nothing, so it can't extend the time.
    if (std::exchange(isActivated, true))
        return;
    activateTime = Time::RealNow();
}

/// Moves the item along with the health bar, whose place depends on the window.
void LuckyItem::OnStarted()
{
    if (const Ref<GameController> play = GameController::THIS; play && play->healthBar)
        SizeWatch::Of(play->healthBar->GetObject()).Add(this, [this] {
            // By default this is true only after the catch, so a falling item keeps its place when
            // the window changes.
            if (IsAtHealthBar())
                GetTransform().SetPosition(PlaceAtHealthBar());
        });
}

bool LuckyItem::IsActivating() const
{
    // Caught at 100 with a duration of 5, the item is active until just before 105. A duration of
    // 0 never counts as active.
    return isActivated && Time::RealNow() < activateTime + double(info->timeActivating);
}

void LuckyItem::OnFrame()
{
    if (!isActivated || IsActivating())
        return;
    // Cleared first, so that OnFinishActivating runs once for each catch.
    isActivated = false;
    OnFinishActivating();
}

bool LuckyItem::IsTouched(Vec3 point) const
{
    const Vec3 own = GetTransform().Position();
    // The area is a rectangle around the item, edges included. Offsets of 2 make it 4 units wide
    // and high. Depth is ignored.
    return std::abs(point.x - own.x) <= offsetTouchX && std::abs(point.y - own.y) <= offsetTouchY;
}

void LuckyItem::End()
{
    isStarted = false;
    GetObject().SetActive(false);
}

// Needs a GameController with a health bar, and a LuckyItemManager above the item in the
// hierarchy.
Vec3 LuckyItem::PlaceAtHealthBar() const
{
    const GameController& play = *GameController::THIS;
    const Ref<Slider> line = play.healthBar->iconSlider;
    const Object& bar = line ? line->GetObject() : play.healthBar->GetObject();
    // The bar may be mirrored, so its left end is searched on the screen.
    const Rect place = bar.transform.LocalRect();
    const Vec2 left = Canvas::ScreenPoint(bar, {place.x, 0}), right = Canvas::ScreenPoint(bar, {place.Right(), 0});
    // the left end, because skills are at the right one
    const Vec3 end = play.mainCamera->ScreenToWorld(left.x < right.x ? left : right);
    const Vec2 offset = GetObject().GetInParents<LuckyItemManager>()->barOffset;
    return {end.x + offset.x, end.y + offset.y, GetTransform().Position().z};
}

// Swings between scales 0.7 and 0.5 until the tweens are killed, which subclasses do in
// OnFinishActivating.
void LuckyItem::Pulse() { Sequence(this).Append(Scale(this, 0.7f, 0.2f)).Append(Scale(this, 0.5f, 0.2f)).Loops(-1); }

} // namespace rvx
