/*
 * Drops a star from the top of a random lane and moves it by a velocity in world units a second.
 * OnStarted sets the fall, beats from the music start sideways moves, and OnFrame applies both. A
 * catch ends this movement, and tweens take the star to the health bar until its time is up.
 */
#include "game/play/lucky/DuzorAvozItem.h"

#include "engine/base/Random.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/levels/ModeChoice.h"
#include "game/play/GameController.h"
#include "game/play/lucky/LuckyItemManager.h"
#include "game/play/music/MusicController.h"
#include "game/sound/AudioManager2.h"

namespace rvx {

using namespace engine;

DESCRIBE(DuzorAvozItem)
{
    BASES(LuckyItem, ITickable)
    FIELDS(activateSoundEff, speedRate, numBpmChangeLane, speedChangeLane, defaultPosY)
    RUNTIME(currentLane)
}

float DuzorAvozItem::LaneX(int lane)
{
    return GameController::THIS->GetDefaultBoxPos(false, false)[size_t(lane)]->transform.Position().x;
}

void DuzorAvozItem::OnStarted()
{
    LuckyItem::OnStarted();
    if (const Ref<GameController> play = GameController::THIS) {
        play->musicController->Add(&GetObject());
        // Init resets only the sideways part, so a reused star keeps this speed. A boxSpeed of 5
        // with the default rates gives -10.
        velocity.y = -play->boxSpeed * speedRate * GetObject().GetInParents<LuckyItemManager>()->fallRate;
    }
}

void DuzorAvozItem::Init(std::shared_ptr<LuckyItemInfo> kind)
{
    LuckyItem::Init(std::move(kind));
    numBpmPassed = 0;
    velocity.x = 0;
    currentLane = SharedRandom().Int(0, 4);
    GetTransform().SetPosition({LaneX(currentLane), defaultPosY, 0});
    GetTransform().SetLocalScale({1, 1, 1});
    GetObject().SetActive(true);
}

/// The star only moves while the notes do, because it can't be caught at other times.
void DuzorAvozItem::OnFrame()
{
    // Must run before the return below, because a caught star is no longer started but still has
    // to finish its activation.
    LuckyItem::OnFrame();
    if (!isStarted || !GameController::THIS || !GameController::THIS->isPlaying())
        return;
    const Vec3 place = GetTransform().Position() + velocity * Time::Delta();
    GetTransform().SetPosition(place);
    // A frame seldom ends exactly at the target, so the test depends on the direction. Overshoot
    // doesn't add up, because each target is taken from the lane itself.
    if ((velocity.x > 0 && place.x >= targetPosX) || (velocity.x < 0 && place.x < targetPosX))
        velocity.x = 0;
    if (place.y < -10)
        End();
}

void DuzorAvozItem::Tick(int)
{
    // Beats count only while the star can be caught. With a value of 2, every second beat changes
    // the lane.
    if (!isStarted || ++numBpmPassed < numBpmChangeLane)
        return;
    numBpmPassed = 0;
    ChangeLane();
}

void DuzorAvozItem::ChangeLane()
{
    if (ModeChoice::ins->IsPCMode())
        return; // in landscape modes the lanes are too far apart
    // The outer lanes 0 and 3 have one neighbour, so the star turns inwards there. Elsewhere a
    // draw of 0 gives -1 and 1 gives 1.
    const int way = currentLane == 0 ? 1 : currentLane == 3 ? -1 : SharedRandom().Int(0, 2) * 2 - 1;
    currentLane += way;
    velocity.x = float(way) * speedChangeLane;
    targetPosX = LaneX(currentLane);
}

void DuzorAvozItem::OnActivate()
{
    if (!isActivated) {
        // Stops OnFrame and Tick from moving the star against the tween.
        isStarted = false;
        Sequence(this)
            .Append(MoveWorld(this, PlaceAtHealthBar(), 0.5f))
            .Join(Scale(this, 0.5f, 0.5f))
            .OnComplete([this] { Pulse(); });
        AudioManager2::Instance().PlaySFX(activateSoundEff, "");
    }
    // Comes last because it sets isActivated, which the check above needs to be still false.
    LuckyItem::OnActivate();
}

void DuzorAvozItem::OnFinishActivating()
{
    GetObject().SetActive(false);
    // The pulse loops without end and would go on scaling a star that Init has reused.
    KillTweens(this);
}

} // namespace rvx
