/*
 * Takes a pooled note through one life, from its setup by initBox to its return to the pool in
 * endMoving. Overdue reports whether something is due without a finger, and HandleDueEvent then
 * carries it out; both test the cases in the same order and have to be changed together. A hit
 * goes through touchedBox, which judges it and either finishes a short note at once or begins a
 * hold that touchEnd closes later. The flags isTouched, isTouchEnded, isTriggerMissed and
 * isExitedBottom keep a step from happening twice, and reset clears them for the next use.
 */
#include "game/play/notes/BoxBase.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/core/FrameOrder.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/levels/ComingPlay.h"
#include "game/play/GameController.h"
#include "game/play/ending/PreGameOverController.h"
#include "game/play/events/EventHandler.h"
#include "game/play/field/Spawning.h"
#include "game/play/flow/Pausing.h"
#include "game/play/judging/Touching.h"
#include "game/progress/BoostEffectState.h"
#include "game/stage/MapData.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(BoxBase)
{
    OPEN_CLASS()
    BASES(PoolItemComponent)
    FIELDS(iconSpriteList, iconSpriteListOpponent, lineSpriteList, lineSpriteListOpponent, lineEndSpriteList)
    FIELDS(lineEndSpriteListOpponent, customColors, icon, lineObj, line, lineEnd, touchEffPrefab)
    FIELDS(textScoreBonusEffectPrefab, priorityCheckTouch, linePressSortingOrder, lineEndPressSortingOrder)
    FIELDS(isMustTouch, isMustTouchExactly, isBoxTouchFail, onInit, onPerfectLine, onMiss, onTap)
    RUNTIME(boxID, lane, noteTag, noteStartTime, lengthNote, sizeY, isOpponent, isTouched, isTouchEnded, heldLength)
    ORDER(FrameOrder::Notes)
}

// Has to come before initBox, whose looks already ask the GameController.
void BoxBase::SetInfo(Ref<GameController> play)
{
    gameController = play;
    GetObject().SetParent(play->boxsContainer, false);
}

// Fills a reused object with a new note. boxBaseData and isNoteDownToUp aren't parameters, but the
// drawing order and the mask applied here read them, so they have to be set before the call.
void BoxBase::initBox(int id, int newLane, int direction, bool ofOpponent, bool isShown, const std::string& tag,
                      int note, float length, Vec3 place, float startTime, int pitch)
{
    // Must stay first, because it also sets noteStartTime to 0, which is assigned further down.
    reset();
    boxID = id;
    lane = newLane;
    animIndex = direction;
    isOpponent = ofOpponent;
    isShowNote = isShown;
    noteTag = tag;
    noteId = note;
    lengthNote = midiLengthNote = length;
    noteStartTime = startTime;
    midi = pitch;
    touchIndex = -1;
    GetTransform().SetLocalPosition(place);
    // Gives the note a valid world position before its first OnFrame.
    boxPosition = GetTransform().Position();

    ApplyLaneSprites();
    ApplyMask();
    ApplyLaneColor();
    ApplySortingOrder();
    onInit();
    if (!isShowNote && boxBaseData)
        boxBaseData->isMainNote = true;
}

// Since initBox begins with this, isLastBox and ignoreTouch last only if they are set after
// initBox.
void BoxBase::reset()
{
    isTouched = isTouchEnded = canTouchLong = awaitsFinger = isHitJudged = hasHitItself = false;
    isTriggerPerfect = isTriggerMissed = isExitedBottom = isCountedAsMiss = false;
    isLastBox = ignoreTouch = false;
    heldLength = lastHoldEffectLength = noteStartTime = 0;
}

// The frame

void BoxBase::OnFrame()
{
    if (!gameController || !gameController->isPlaying() || isBoxTouchFail)
        return;
    // Has to precede the checks below, since DistanceBeyondTapArea works with this copy and not
    // with the transform.
    boxPosition = GetTransform().Position();
    // Automatic hits, ends of holds and misses were handled before, by Touching::HandleDueEvents.
    if (isTouched && isMustTouch && IsLongNote() && PlaysItself())
        HoldByItself();
    if (!isExitedBottom && gameController->isTriggerExitBottom1(this) && gameController->touching.KnowsAllTouches())
        LeaveThroughBottom();
}

float BoxBase::Overdue()
{
    constexpr float NotYet = -1;
    if (isBoxTouchFail)
        return NotYet;
    // Comes before the check for an automatic hit, which needs the flag that OnTriggerPerfect
    // sets. So a note can arrive and be due in the same call.
    if (isMustTouch)
        gameController->isTriggerPerfect(this); // calls OnTriggerPerfect when the note arrives
    if (const float place = gameController->pausing.PlaceToWait(*this); gameController->IsBoxOverLine(this, place))
        return DistanceBeyondTapArea() - place;
    if (IsDueForAutomaticHit())
        return DistanceBeyondTapArea();
    // The end of the note arrives one length after its head. With sizeY 4 and the head 4.5 beyond
    // the tap area, the end is overdue by 0.5.
    if (isTouched && !isTouchEnded)
        return DistanceBeyondTapArea() - sizeY;
    // The two tests of a miss may differ a little. Without the lower limit of 0, a small negative
    // result would mean that nothing is due.
    if (!isTriggerMissed && gameController->IsBoxPassTouchArea(this))
        return std::max(0.0f, DistanceBeyondTapArea() - MissLimit());
    return NotYet;
}

// Call it only after Overdue returned 0 or more: the last branch takes whatever is left as a miss
// without testing it.
void BoxBase::HandleDueEvent()
{
    if (gameController->IsBoxOverLine(this, gameController->pausing.PlaceToWait(*this))) {
        gameController->pausing.WaitFor(this);
    } else if (IsDueForAutomaticHit()) {
        hasHitItself = true;
        TouchAtLine();
    } else if (isTouched && !isTouchEnded) {
        // The last frame may have reported a little less than the whole length. The note is
        // credited in full before touchEnd computes the points from heldLength.
        heldLength = std::max(heldLength, sizeY);
        touchEnd();
    } else {
        // Keeps Overdue from reporting the same miss again.
        isTriggerMissed = true;
        OnPassedTouchArea();
    }
}

// With two players both sides are played by hand, so isOpponent doesn't make a note automatic
// there.
bool BoxBase::PlaysItself() const
{
    if (gameController->isTwoJivlerMode)
        return false;
    return isOpponent || AutoPlaySkill::TRIGGERED_AUTO_PLAY || (ComingPlay::ins && ComingPlay::ins->isBotPlay);
}

/// Returns true if the note is the player's in the chart. The stage's events refer to the chart, also when the player
/// sings the opponent's part.
bool BoxBase::IsPlayersInChart() const { return isOpponent == gameController->spawning.AreSidesSwapped(); }

bool BoxBase::Hurts() const { return EventHandler::Hurts(animIndex, noteTag, IsPlayersInChart()); }

// Notes that hurt are left to pass, because an automatic hit would harm the player.
bool BoxBase::IsDueForAutomaticHit() const
{
    return !isTouched && isTriggerPerfect && isMustTouch && PlaysItself() && !Hurts();
}

// A long note can still be hit until almost all of it has passed. If the box size were 1, a short
// note with sizeY 1 would give max(0.5, 0.5) = 0.5 and a long one with sizeY 4 would give 3.5,
// each plus the tolerance for touches.
float BoxBase::MissLimit() const
{
    const float half = GameConfig::DEFAULT_BOX_SIZE / 2;
    return std::max(half, sizeY - half) + GameConfig::OFFSET_BOX_TOUCHED * gameController->GetTouchAreaScale();
}

float BoxBase::DistanceBeyondTapArea() const
{
    // The sign follows the direction of movement. With the tap area at -3, a falling note at -3.5
    // is 0.5 beyond it, and a rising note at the same place gives -0.5.
    return isNoteDownToUp ? boxPosition.y - PerfectY() : PerfectY() - boxPosition.y;
}

/// Hits the note at the position of the tap area, so that its present position doesn't change the judgement.
void BoxBase::TouchAtLine()
{
    // The real position is put back after the hit, because the note goes on moving from there.
    const float y = std::exchange(boxPosition.y, PerfectY());
    touchedBox();
    boxPosition.y = y;
}

void BoxBase::LeaveThroughBottom()
{
    isExitedBottom = true;
    // Credits a hold in full before the note goes. touchEnd ignores notes that weren't hit or have
    // already ended.
    if (GameConfig::AUTO_PLAY) {
        heldLength = sizeY;
        touchEnd();
    }
    endMoving();
}

void BoxBase::endMoving()
{
    // The object will be reused for another note, so references to this note must be cleared.
    if (previousBox)
        previousBox->nextBox.Reset();
    if (nextBox)
        nextBox->previousBox.Reset();
    previousBox.Reset();
    nextBox.Reset();
    if (gameController->lastSpawnedBox == this)
        gameController->lastSpawnedBox.Reset();
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->Forget(*this);

    GetObject().SetActive(false);
    if (pool)
        pool->Release(&GetObject());
    // isOpponent and the body are still used after the release, so the note's fields have to keep
    // their values until this method returns.
    gameController->countBoxPass(!isOpponent);
    HideBody();
    gameController->CheckAndShowComboInTurn(this);
}

// Hits

bool BoxBase::touchedBox()
{
    if (isTouched)
        return false;
    gameController->TruePressButton(isOpponent);
    if (std::exchange(isCountedAsMiss, false))
        gameController->TakeMissBack(this);
    // The answer decides the whole course of the hit: a note that hurts skips the success
    // handling, the judgement and the points.
    const bool hurts =
        EventHandler::HandleNoteEvent(NoteEventType::TOUCHED_NOTE, animIndex, noteTag, IsPlayersInChart());
    if (!hurts)
        gameController->HandleTouchSuccessNote(this);
    if (icon)
        icon->visible = false;
    // Must be set before BeginTouch. A short note ends within that call, and touchEnd would return
    // without giving points if the note didn't count as touched.
    isTouched = true;
    startTouchPositionY = boxPosition.y;
    if (hurts)
        EndHurting();
    else
        BeginTouch();
    if (GameConfig::AUTO_PLAY && isLastBox)
        gameController->safePositionY = boxPosition.y + sizeY + 99999;
    gameController->OnTouchedBox(this);
    onTap();
    return true;
}

void BoxBase::BeginTouch()
{
    // The judgement comes before the hold or the singing, because touchEnd, which a short note
    // reaches at once, computes the points from boxState.
    if (!gameController->isTwoJivlerMode && !isOpponent && !isHitJudged) {
        JudgeHit();
        isHitJudged = true;
    }
    if (IsLongNote())
        BeginHold();
    else
        SingShort();
}

/// Ends a note that hurts the player. It doesn't count as a hit. The event of the stage that belongs to the note
/// decides what it does to the player.
void BoxBase::EndHurting()
{
    // Set directly instead of through touchEnd, which would add points. It also keeps Overdue from
    // waiting for the end of a hold.
    isTouchEnded = true;
    HideBody();
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance()) {
        failure->touchNoteTarget = this;
        failure->gameOverReason = GameOverReason::HURT_NOTE;
    }
}

void BoxBase::JudgeHit()
{
    boxState = gameController->PlayBoxTouchedEffectText(this);
    // The burst appears at the height of the tap area, even if the note was hit a little above or
    // below it.
    if (boxState == JudgementKind::PERFECT)
        gameController->addTouchEffect(this, {boxPosition.x, PerfectY(), boxPosition.z}, animIndex, touchEffPrefab,
                                       true);
    gameController->OnUpdateAccuracy();
}

void BoxBase::SingShort()
{
    for (const Ref<Character>& singer : Singers())
        singer->Sing(animIndex);
    if (HasFeedback())
        gameController->PlayTouchAnim(lane, isForUpper);
    touchEnd();
}

// Several paths lead here: the end of a hold, a short hit and leaving the screen. Only the first
// call after a hit has an effect, so points are added once.
void BoxBase::touchEnd()
{
    if (!isTouched || isTouchEnded)
        return;
    if (!isOpponent)
        gameController->AddScore(calculateScore());
    if (IsLongNote())
        EndHold();
    // Comes after EndHold, during which the note itself still counts as being held.
    isTouchEnded = true;
    HideBody();
}

std::vector<Ref<Character>> BoxBase::Singers() const
{
    if (!gameController->mapData || !boxBaseData)
        return {};
    std::vector<Ref<Character>> singers = gameController->mapData->GetPlayers(*boxBaseData);
    // Callers use the singers without checking them for null.
    std::erase(singers, nullptr);
    return singers;
}

// An override has to set this flag too, or automatic hits never become due.
void BoxBase::OnTriggerPerfect()
{
    isTriggerPerfect = true;
    onPerfectLine();
}

float BoxBase::PerfectY() const { return gameController->GetPerfectAreaPosition(isForUpper).y; }

bool BoxBase::HasFeedback() const { return !isOpponent || gameController->isTwoJivlerMode; }

// Misses

void BoxBase::OnPassedTouchArea()
{
    if (gameController->isTwoJivlerMode)
        return HandleMissNote();
    // The event is asked last, so it hears only of misses by the player that would really count.
    // If it takes the miss, there is no damage.
    if (isTouched || !gameController->isPlaying() || isOpponent || !IsMustTouch() ||
        EventHandler::HandleNoteEvent(NoteEventType::MISS_NOTE, animIndex, noteTag, IsPlayersInChart()))
        return;
    const int configured = int(gameController->damageReceivedWhenMissNote);
    // A configured damage above 0 applies to all notes. Otherwise a long note costs health by its
    // length and a short one costs 1.
    const int damage = gameController->damageReceivedWhenMissNote > 0 ? configured
                       : IsLongNote()                                 ? calculateLength(sizeY)
                                                                      : 1;
    // Lets touchedBox take the miss back if the note is hit later after all.
    isCountedAsMiss = true;
    gameController->MissNote(lane, damage, boxBaseData ? boxBaseData->note_tag : noteTag);
    if (Ref<PreGameOverController> failure = PreGameOverController::Instance())
        failure->missNoteTarget = this;
    onMiss();
}

void BoxBase::HandleMissNote()
{
    if (isTouched || !gameController->isPlaying() || !isMustTouch)
        return;
    isCountedAsMiss = true;
    gameController->HandleMissNote(this);
}

// Points

/// Rounds up to whole pieces. The result is limited, because the configured size of a piece may be 0.
static int PiecesOf(float length) { return std::clamp(ToInt(std::ceil(length)), 0, 1'000'000); }

// A piece that was begun counts in full: with a box size of 1, a held length of 2.3 gives 3
// pieces.
int BoxBase::HeldPieces() const { return PiecesOf(heldLength / GameConfig::DEFAULT_BOX_SIZE); }

int BoxBase::TotalTouchedNotes() const { return IsLongNote() ? HeldPieces() : 1; }

static int DifficultyPoints() { return ILevelState::current ? int(ILevelState::current->GetDifficulty()) : 0; }

// The speed rate applies only to short notes, and the fraction is dropped. With a bonus of 3 and a
// difficulty of 2, a hold of 3 pieces gives 3 + 5 = 8, and a short note at a rate of 1.25 gives
// 1.25 * 6 = 7.5, so 7.
int BoxBase::calculateScore() const
{
    const int points = gameController->GetScoreTouchedBonus(boxState) + DifficultyPoints();
    return IsLongNote() ? HeldPieces() + points : int(BoostEffectState::GetSpeedRate() * float(points + 1));
}

// Like calculateScore, but without the speed rate.
int BoxBase::CalculateScorePP() const
{
    return TotalTouchedNotes() + gameController->GetScoreTouchedBonus(boxState) + DifficultyPoints();
}

int BoxBase::calculateLength(float length)
{
    // Two boxes of length make one point, rounded up: 7 boxes give 3.5, so 4. The upper limit is
    // kept at 1 or more, because std::clamp requires that it isn't below the lower one.
    return std::clamp(PiecesOf(length / GameConfig::DEFAULT_BOX_SIZE * 0.5f), 1,
                      std::max(1, GameConfig::MAX_HEALTH_LONG_NOTE_CHANGE));
}

} // namespace rvx
