// Finds the notes that the sight hits. Each frame is divided into equal steps of the song, and the notes are checked at
// their positions in each step, so that the hits are the same at any frame rate.
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/data/GameConfig.h"
#include "game/modes/shooting/GunController.h"
#include "game/modes/shooting/ShottingGameController.h"
#include "game/play/judging/PastNotePositions.h"
#include "game/play/judging/Touching.h"
#include "game/progress/LuckyItems.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

constexpr double StepsPerSecond = 240;

namespace {

/// Tells when the first finger was put down or lifted. Other fingers neither aim nor shoot.
struct Trigger {
    bool wasDown = false, isDown = false;
    double changed = 0; ///< time of the last change, on the clock of timeSinceNotesStart

    bool IsDownAt(double time) const { return time < changed ? wasDown : isDown; }
};

Trigger FirstFinger(const GameController& play)
{
    const std::vector<Touch>& touches = Input::Get().Touches();
    if (touches.empty())
        return {};
    const Touch& touch = touches.front();
    Trigger trigger{true, true, play.timeSinceNotesStart - (Time::RealNow() - touch.time) * play.gameSpeed};
    if (touch.phase == TouchPhase::Began)
        trigger.wasDown = false;
    else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled)
        trigger.isDown = false;
    return trigger;
}

} // namespace

void ShottingGameController::HandleTouch()
{
    if (!gunController)
        return;
    const Trigger trigger = FirstFinger(*this);
    if (trigger.isDown && ILuckyItems::current)
        ILuckyItems::current->HandleTouch(gunController->gunSightTrans->transform.Position().x, tTapAreaPosition.y, 0,
                                          isNoteDownToUp);
    const float sightNow = gunController->gunSightTrans->transform.Position().x;
    if (dragHint && sightNow != gunController->defaultSightX)
        dragHint->SetActive(false);
    // While a hint is shown, the notes stand still but can be hit.
    if (!isPlaying()) {
        sightX = sightNow;
        if (trigger.isDown)
            ShootAtNotes();
        return;
    }

    const double now = timeSinceNotesStart;
    const double known = now - std::max(0.0, Time::RealNow() - Input::Get().KnownUntil()) * gameSpeed;
    const auto last = std::int64_t(std::floor(known * StepsPerSecond));
    constexpr std::int64_t LongestGap = 240; // steps; after a longer gap, the song has jumped to another position
    if (shotUntil > last || last - shotUntil > LongestGap)
        shotUntil = last;
    while (shotUntil < last && isPlaying()) {
        const double time = double(++shotUntil) / StepsPerSecond;
        const PastNotePositions past(*this, float(now - time) * boxSpeed);
        touching.HandleDueEvents();
        if (time >= trigger.changed)
            sightX = sightNow;
        if (trigger.IsDownAt(time))
            ShootAtNotes();
        else
            ReleaseHeldNotes();
    }
    heldBoxes.clear(); // needed after a pause, when held notes wait for the finger
    AnyNote(*this, [this](BoxBase& note) {
        if (note.IsBeingHeld() && !note.isOpponent)
            heldBoxes.push_back(&note.GetObject());
        return false;
    });
}

// Under the sight

bool ShottingGameController::IsCovered(const BoxBase& note, float side, float margin) const
{
    const Vec3 fromHead = Vec3{sightX, tTapAreaPosition.y, 0} - note.boxPosition;
    return std::abs(fromHead.x) <= BoxBase::SIZE_X + side && fromHead.y >= -margin &&
           fromHead.y <= std::max(margin, note.sizeY);
}

bool ShottingGameController::IsSightOnNote(const BoxBase& note) const
{
    return IsCovered(note, 0, GameConfig::DEFAULT_BOX_SIZE / 2);
}

/// Returns true if the sight is near the note. The faster the notes are, the larger is the tolerance.
bool ShottingGameController::IsSightNearNote(const BoxBase& note) const
{
    const float margin = std::clamp(nearNoteMarginRatio * boxSpeed / GameConfig::DEFAULT_BOX_SPEED, 0.0f, 1.0f);
    return IsCovered(note, margin, margin);
}

void ShottingGameController::ShootAtNotes()
{
    const bool wasFiring = std::exchange(isFiring, false);
    for (bool (ShottingGameController::*isFound)(const BoxBase&) const :
         {&ShottingGameController::IsSightOnNote, &ShottingGameController::IsSightNearNote}) {
        targets.clear();
        AnyNote(*this, [&](BoxBase& note) {
            if (!note.isOpponent && note.isShowNote && !note.IsTouchEnd() && (this->*isFound)(note))
                targets.push_back(&note);
            return false;
        });
        for (const NoteRef& note : targets)
            Shoot(*note);
    }
    ReleaseLeftNotes();
    if (wasFiring && !isFiring)
        gunController->StopShotEffLoop();
}

void ShottingGameController::Shoot(BoxBase& note)
{
    const bool isNew = !note.isTouched;
    if (isNew) {
        CurrentGameActivity()->AddPressedLane(note.lane);
        PressBox(&note);
    }
    if (!note.IsLongNote()) {
        if (isNew)
            gunController->PlayShotEff();
        return;
    }
    HoldBox(&note);
    if (isNew || std::exchange(note.awaitsFinger, false))
        gunController->PlayShotEffLoop();
    isFiring = true;
}

/// Returns true if the player has to keep holding the note. This isn't necessary for notes that wait for the finger
/// after a pause, or while a singer's skill plays.
static bool MustKeepHolding(const BoxBase& note)
{
    return note.IsBeingHeld() && !note.isOpponent && !note.CanWaitForFinger() && !AutoPlaySkill::TRIGGERED_AUTO_PLAY;
}

/// Releases the held notes that the sight has left.
void ShottingGameController::ReleaseLeftNotes()
{
    AnyNote(*this, [this](BoxBase& note) {
        if (MustKeepHolding(note) && !IsSightOnNote(note) && !IsSightNearNote(note))
            ReleaseBox(&note);
        return false;
    });
}

void ShottingGameController::ReleaseHeldNotes()
{
    AnyNote(*this, [this](BoxBase& note) {
        if (MustKeepHolding(note))
            ReleaseBox(&note);
        return false;
    });
    if (std::exchange(isFiring, false))
        gunController->StopShotEffLoop();
}

} // namespace rvx
