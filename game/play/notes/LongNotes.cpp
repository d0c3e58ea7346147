// Long notes: how they are drawn, held and ended.
#include "engine/input/Haptics.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ModeChoice.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/notes/NotesInPlay.h"
#include "game/stage/MapData.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void BoxBase::SetScaleBoxForLongNote(float size)
{
    sizeY = size;
    GetTransform().SetLocalScale({GameConfig::NOTE_SCALE_RATIO, GameConfig::NOTE_SCALE_RATIO, 1});
    if (!lineObj)
        return;
    lineObj->SetActive(true);
    // longTouchedBox moves the body away from the head, so a reused note has to get it back to its
    // origin.
    lineObj->transform.SetLocalPosition({});
    StretchBody(size);
}

/// Stretches the body away from the head. The cap at its end keeps its height.
void BoxBase::StretchBody(float length)
{
    // The note itself is scaled by NOTE_SCALE_RATIO, and the division cancels that. With a ratio
    // of 0.5, a length of 4 needs a stretch of 8. The lower limit prevents a division by 0.
    const float stretch = length / std::max(GameConfig::NOTE_SCALE_RATIO, 0.01f);
    Transform& body = lineObj->transform;
    body.SetLocalScale({body.LocalScale().x, isNoteDownToUp ? -stretch : stretch, 0});
    // The cap is a part of the stretched body, so it gets the inverse: a stretch of 8 gives it
    // 1/8. At length 0 there is no inverse, and the cap stays as it is.
    if (lineEnd && stretch > 0)
        lineEnd->GetTransform().SetLocalScale({lineEnd->GetTransform().LocalScale().x, 1 / stretch, 0});
}

void BoxBase::HideBody()
{
    if (lineObj)
        lineObj->SetActive(false);
}

void BoxBase::BeginHold()
{
    canTouchLong = true;
    // Brings the held note to the front. ApplySortingOrder sets the usual order again when the
    // object is reused.
    if (line)
        line->sortingOrder = linePressSortingOrder;
    if (lineEnd)
        lineEnd->sortingOrder = lineEndPressSortingOrder;
    if (lineObj)
        lineObj->SetActive(isShowNote);
    for (const Ref<Character>& singer : Singers())
        singer->SingLongStart(animIndex);
    if (HasFeedback())
        gameController->StartLoopTouchAnim(lane, isForUpper);
    // A late hit may find the end already at the tap area. This check comes last, so that the
    // singers and the tap area are started before EndHold stops them.
    if (IsHoldEndReached())
        touchEnd();
}

void BoxBase::longTouchedBox(float progress)
{
    if (isTouchEnded || !IsLongNote())
        return;
    // The last frame may go beyond the end of the note. That part doesn't count.
    progress = std::min(progress, sizeY);
    // Never falls, so a note that comes down again after a revival keeps what was already held.
    heldLength = std::max(heldLength, progress);
    // Bursts are counted from the last one shown: if the first comes at 3.2, the next needs more
    // than 6.2.
    if (HasFeedback() && boxState == JudgementKind::PERFECT && progress > lastHoldEffectLength + SIZE_Y_SHOW_EFFECT) {
        lastHoldEffectLength = progress;
        if (SettingController::IsTouchEffectRepeatingEnable)
            gameController->addTouchEffect(this, {boxPosition.x, PerfectY(), boxPosition.z}, animIndex, touchEffPrefab,
                                           false);
        Haptics::MediumImpact();
    }
    // The part already held disappears: the body starts at the tap area and shows only the rest.
    // With sizeY 4 and progress 1.5, 2.5 remain.
    if (lineObj) {
        const Vec3 place = lineObj->transform.Position();
        lineObj->transform.SetPosition({place.x, PerfectY(), place.z});
        StretchBody(std::max(0.0f, sizeY - progress));
    }
    if (IsHoldEndReached())
        touchEnd();
}

/// Continues a hold without a finger. After a revival the note comes down again, and the hold continues where it was
/// interrupted.
void BoxBase::HoldByItself()
{
    // If 2 units were held and the note comes down again, nothing happens until its head is 2
    // units beyond the tap area again.
    if (const float way = DistanceBeyondTapArea(); way >= heldLength)
        longTouchedBox(way);
}

bool BoxBase::CanWaitForFinger() const
{
    // The time runs out when the tap area has come further along the note than the held length
    // plus the tolerance.
    return awaitsFinger && IsBeingHeld() &&
           DistanceBeyondTapArea() <= heldLength + GameConfig::OFFSET_BOX_TOUCHED * gameController->GetTouchAreaScale();
}

bool BoxBase::IsHoldEndReached() const
{
    const float length = sizeY + OFFSET_Y_END_LONG_NOTE;
    // Compares the far end with the tap area. For a falling note with its head at -7.5 and length
    // 4, the end is at -3.5, which has passed a tap area at -3.
    return isNoteDownToUp ? PerfectY() <= boxPosition.y - length : PerfectY() >= boxPosition.y + length;
}

/// Returns true if the hold ended clearly before the end of the note. A small difference is tolerated.
bool BoxBase::IsLetGoEarly() const
{
    return sizeY - heldLength > GameController::COOL_AREA_RATIO * gameController->GetTouchAreaScale();
}

void BoxBase::EndHold()
{
    // This note must be left out, because touchEnd marks it as ended only after EndHold.
    auto isHeldToo = [this](const BoxBase& note) {
        return &note != this && note.isOpponent == isOpponent && note.IsBeingHeld();
    };
    // The voice goes on as long as another note of the same side is held.
    if (HasFeedback() && IsLetGoEarly() && !AnyNote(*gameController, isHeldToo))
        gameController->musicController->SilenceVoice(isOpponent);
    if (HasFeedback())
        gameController->StopLoopTouchAnime(lane, isForUpper);
    for (const Ref<Character>& singer : Singers())
        singer->SingLongEnd(animIndex);

    const bool isFoodMode = ModeChoice::ins && ModeChoice::ins->gameMode == GameMode::Food;
    // calculateLength returns at least 1, so a brief hold leaves a bonus of 0 and changes no
    // health.
    const int bonus = calculateLength(heldLength) - 1;
    if (isOpponent || isFoodMode || bonus < 1 || !gameController->healthBar)
        return;
    // A negative decrease adds health. The fraction is dropped first: a ratio of 0.5 and a bonus
    // of 3 give 1.5, so 1.
    gameController->healthBar->Decrease(-float(int(gameController->hpBonusByLongNoteRatio * float(bonus))),
                                        gameController->mapData->minHPRemainWhenEnemyDamage);
}

} // namespace rvx
