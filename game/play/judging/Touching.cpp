// Handles what fingers do: press, hold and release notes.
#include "game/play/judging/Touching.h"

#include "engine/object/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "game/ads/AdsManager.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/play/judging/PastNotePositions.h"
#include "game/progress/LuckyItems.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

static bool IsDown(const Touch& touch)
{
    return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled;
}

/// Returns when a touch acts. A resting finger acts at the latest time up to which the input knows all touches.
static double TimeOf(const Touch& touch)
{
    return touch.phase == TouchPhase::Stationary ? Input::Get().KnownUntil() : touch.time;
}

/// Returns true if automatic play hits the player's notes. Fingers can't spoil them then: an early press counts as
/// perfect, and a note that is released is still held.
static bool DoesSkillPlay(const GameController& play)
{
    return AutoPlaySkill::TRIGGERED_AUTO_PLAY && !play.isTwoJivlerMode;
}

void GameController::HandleTouch() { touching.HandleFingers(); }

float Touching::WaySince(double time) const
{
    const double age = Time::RealNow() - std::max(time, notesMoveSince);
    // The notes reach the beginning of the song within a frame and stand still until the next one, in which the music
    // starts.
    const bool haveJustArrived = play.timeUntilMusicStart <= 0 && play.timeUntilMusicStart + Time::Delta() > 0;
    const float stood = haveJustArrived ? -play.timeUntilMusicStart : 0;
    return play.isPlaying() ? std::max(0.0f, float(age) * play.gameSpeed - stood) * play.boxSpeed : 0;
}

/// Handles all touches of a frame in the order in which they happened. Before each of them, HandleDueEvents handles
/// what happened to the notes up to that time.
void Touching::HandleFingers()
{
    if (ComingPlay::ins && ComingPlay::ins->isBotPlay)
        return;
    const std::vector<Touch>& touches = Input::Get().Touches();
    heldBefore.swap(holds);
    holds.clear();
    HoldOn(touches);
    std::ranges::stable_sort(acting, {}, TimeOf);
    for (const Touch& touch : acting) {
        actingAt = TimeOf(touch);
        const PastNotePositions past(play, WaySince(actingAt));
        HandleDueEvents();
        if (play.TakesTouches())
            HandleFinger(touch);
    }
    actingAt = std::numeric_limits<double>::infinity();
    touchesKnownUntil = Input::Get().KnownUntil();
    const PastNotePositions known(play, WaySince(touchesKnownUntil));
    HandleDueEvents();
    for (const Touch& touch : touches)
        if (IsDown(touch) && !IsBlocked(touch, preventTouchDownColliders))
            HoldNotes(touch); // up to the present time
    EndHoldsWithoutFinger();
    if (std::none_of(touches.begin(), touches.end(), IsDown)) {
        preventTouchDownColliders.clear();
        preventTouchUpColliders.clear();
    }
}

/// Continues the holds of the last frame, also if the finger lets go in this frame. Collects the touches that do more
/// than hold a note in `acting`.
void Touching::HoldOn(const std::vector<Touch>& touches)
{
    const PastNotePositions past(play, WaySince(touchesKnownUntil));
    acting.clear();
    for (const Touch& touch : touches) {
        const bool isBlocked = IsBlocked(touch, preventTouchDownColliders);
        if (isBlocked && IsDown(touch))
            continue;
        const bool holdsAny = !isBlocked && touch.phase != TouchPhase::Began && HoldNotes(touch);
        if (holdsAny && IsDown(touch) && HoldsUntilThen(touch) && !SlidesBesideHold(touch))
            continue;
        const size_t before = acting.size();
        std::ranges::copy_if(Input::Get().Steps(), std::back_inserter(acting),
                             [&](const Touch& step) { return step.finger == touch.finger; });
        if (acting.size() == before)
            acting.push_back(touch); // the finger rests
    }
}

/// Returns true if the finger holds a note that lasts until the time of the touch. In a long frame a note may end
/// earlier, and the finger may do something else after it.
bool Touching::HoldsUntilThen(const Touch& touch) const
{
    const float seconds = play.isPlaying() ? float(TimeOf(touch) - touchesKnownUntil) : 0;
    return std::ranges::any_of(holds, [&](const Hold& hold) {
        const BoxBase& note = *hold.note->Get<BoxBase>();
        return hold.finger == touch.finger &&
               note.DistanceBeyondTapArea() + seconds * play.boxSpeed * play.gameSpeed < note.sizeY;
    });
}

/// Returns true if the finger slid into another lane and didn't hold any of the notes before that it seems to hold now.
/// A finger also reaches notes a little beside its lane, which another finger may be holding. Such a note must not keep
/// it from hitting notes in its own lane.
bool Touching::SlidesBesideHold(const Touch& touch)
{
    return touch.phase == TouchPhase::Moved && LaneOf(touch).lane != FingerOf(touch).lane &&
           std::ranges::none_of(holds, [&](const Hold& hold) {
               return hold.finger == touch.finger && std::ranges::find(heldBefore, hold) != heldBefore.end();
           });
}

/// Returns true if the touch is on the banner, which covers the lanes and opens a page.
static bool IsOnBanner(const Touch& touch)
{
    const Ref<AdsManager> ads = AdsManager::ins;
    return ads && ads->IsBannerDisplayed() && touch.position.y < ads->GetBannerHeight();
}

/// Returns true if the touch is on a button. If the whole screen is used for playing, the pause and skill buttons cover
/// a lane.
static bool IsOnButton(const Touch& touch)
{
    return std::ranges::any_of(UiHits(touch.position),
                               [](const Ref<Graphic>& hit) { return bool(hit->GetObject().GetInParents<Button>()); });
}

/// Returns true if the touch is meant for something above the lanes. Keys press their lane, whatever covers it.
static bool IsForSomethingElse(const Touch& touch)
{
    return touch.key == 0 && (IsOnBanner(touch) || IsOnButton(touch));
}

/// Updates where the finger rests, and since when. Ignores small movements, because real fingers tremble. A finger that
/// keeps sliding doesn't rest.
void Touching::Finger::BeAt(float place, double time)
{
    constexpr float Trembling = 0.2f; // lanes are 1.4 wide
    if (std::abs(place - x) <= Trembling)
        return;
    x = place;
    since = time;
}

void Touching::HandleFinger(const Touch& touch)
{
    constexpr double While = 0.7; // seconds
    if (!IsDown(touch)) {
        if (!IsBlocked(touch, preventTouchUpColliders))
            LiftFinger(touch);
        return;
    }
    PressedLane pressed = LaneOf(touch);
    Finger& finger = FingerOf(touch);
    const bool isPress = touch.phase == TouchPhase::Began;
    if (isPress)
        finger = {};
    const bool isInLane = finger.lane == pressed.lane;
    if (!isInLane && finger.lane >= 0 && actingAt - finger.since > While) // it probably waited there for a note
        lanesWithoutHit[pressed.isUpper].reset(size_t(finger.lane));
    finger.BeAt(pressed.x, actingAt);
    if (isInLane || (!isPress && !play.CanSlideToNote()))
        return;
    finger.lane = pressed.lane;
    if (!isPress && pressed.lane >= 0) // at the edge of the lane, a note in the next lane would be equally near
        pressed.x = play.GetDefaultBoxPos(false, false)[size_t(pressed.lane)]->transform.Position().x;
    if (pressed.isInField && (!isPress || !IsForSomethingElse(touch)))
        PressLane(touch, pressed);
}

/// Returns true if a press was probably meant for the note before the one that was found. Players often press a little
/// late when automatic play has already hit the note.
static bool IsForNoteBefore(GameController& play, const GameController::NoteRef& found)
{
    const float early = -found->DistanceBeyondTapArea();
    if (!play.touching.NotesHitThemselves() || !play.isPlaying() || found->isTouched || early <= 0)
        return false;
    return AnyNote(play, [&](const BoxBase& note) {
        const float late = note.DistanceBeyondTapArea();
        return note.hasHitItself && !note.isOpponent && note.lane == found->lane && late >= 0 && late < early;
    });
}

void Touching::PressLane(const Touch& touch, const PressedLane& pressed)
{
    // A press without a note isn't wrong if the player holds a note, or hits one at the same time.
    constexpr double SameTime = 1 / 60.0;
    notesBeside.clear();
    for (const Hold& hold : holds)
        if (!hold.note->Get<BoxBase>()->isTouchEnded)
            notesBeside.push_back(hold.note);
    Found& last = lastFound[pressed.isUpper];
    Lanes& inVain = lanesWithoutHit[pressed.isUpper];
    const bool isGuessing = touch.phase != TouchPhase::Began && inVain.all();
    const NoteList& found = play.FindBoxesAtTouch(pressed, false, false);
    if (!found.empty() && !isGuessing && !IsForNoteBefore(play, found.front())) {
        inVain.reset(size_t(pressed.lane));
        const NoteRef note = found.front();
        if (MatchRecord record = play.CurrentGameActivity())
            record->AddPressedLane(note->lane);
        play.PressBox(note);
        last = {&note->GetObject(), TimeOf(touch)};
        holds.push_back({touch.finger, last.note});
    } else if (play.HasPlayerNoteOnScreen() && !NotesHitThemselves()) {
        inVain.set(size_t(pressed.lane));
    }
    if (TimeOf(touch) - last.time < SameTime)
        notesBeside.push_back(last.note);
    play.HandleEmptyPress(pressed, notesBeside, touch.phase != TouchPhase::Began);
}

/// Holds the long notes under the touch. Returns true if there are any.
bool Touching::HoldNotes(const Touch& touch)
{
    bool holdsAny = false;
    for (const NoteRef& note : play.FindBoxesAtTouch(LaneOf(touch), true, false)) {
        if (!note->canTouchLong)
            continue;
        holdsAny = true;
        note->awaitsFinger = false;
        play.HoldBox(note);
        holds.push_back({touch.finger, &note->GetObject()});
    }
    return holdsAny;
}

void Touching::LiftFinger(const Touch& touch)
{
    HoldNotes(touch); // up to the time of the touch
    auto lifted = std::partition(holds.begin(), holds.end(), [&](const Hold& h) { return h.finger != touch.finger; });
    for (auto hold = lifted; hold != holds.end(); ++hold)
        if (!DoesSkillPlay(play) &&
            std::none_of(holds.begin(), lifted, [&](const Hold& other) { return other.note == hold->note; }))
            hold->note->Get<BoxBase>()->touchEnd();
    holds.erase(lifted, holds.end());
    for (const NoteRef& note : play.FindBoxesAtTouch(LaneOf(touch), false, true))
        play.ReleaseBox(note);
}

bool Touching::IsHeld(const ObjectRef& note) const
{
    return std::any_of(holds.begin(), holds.end(), [&note](const Hold& hold) { return hold.note == note; });
}

void Touching::EndHoldsWithoutFinger()
{
    std::erase_if(play.heldBoxes, [this](const ObjectRef& object) {
        if (!object || IsHeld(object))
            return true;
        BoxBase& note = *object->Get<BoxBase>();
        if (note.CanWaitForFinger())
            return false;
        if (!DoesSkillPlay(play))
            note.touchEnd();
        return true;
    });
    for (const Hold& hold : holds)
        if (std::find(play.heldBoxes.begin(), play.heldBoxes.end(), hold.note) == play.heldBoxes.end())
            play.heldBoxes.push_back(hold.note);
}

void Touching::OnNotesResumed()
{
    notesMoveSince = Time::RealNow();
    for (const ObjectRef& held : play.heldBoxes)
        if (held)
            held->Get<BoxBase>()->awaitsFinger = true;
    for (const Touch& touch : Input::Get().Touches())
        if (touch.time > touchesKnownUntil) // it went down or moved while touches weren't handled
            FingerOf(touch) = {};
}

bool Touching::KnowsAllTouches() const { return Input::Get().KnownUntil() >= Time::RealNow(); }

// Effects of fingers on notes

void GameController::PressBox(NoteRef note)
{
    if (State() == GameState::PAUSE_TUTORIAL || DoesSkillPlay(*this))
        note->TouchAtLine(); // the note waits for the player, or is hit automatically, so any press counts as perfect
    else
        note->touchedBox();
}

void GameController::HoldBox(NoteRef note)
{
    if (!note->canTouchLong)
        return;
    const float way = GetPerfectAreaPosition(note->isForUpper).y - note->boxPosition.y;
    note->longTouchedBox(note->isNoteDownToUp ? -way : way);
}

void GameController::ReleaseBox(NoteRef note)
{
    if (!note)
        return;
    note->touchEnd();
    std::erase(heldBoxes, ObjectRef(&note->GetObject()));
}

void GameController::HandleEmptyPress(const PressedLane& pressed, const Objects& touchedNotes, bool isSlide)
{
    const float lineY = GetPerfectAreaPosition(isNoteDownToUp).y;
    if (ILuckyItems::current && ILuckyItems::current->HandleTouch(pressed.x, lineY, 0, isNoteDownToUp)) {
        PlayTouchAnim(pressed.lane, isNoteDownToUp);
        return;
    }
    if (!touchedNotes.empty())
        return;
    // While a hint is shown, the player may have tapped its dialog.
    if (isSlide || !HasPlayerNoteOnScreen() || State() == GameState::PAUSE_TUTORIAL) {
        PlayTouchAnimMiss(pressed.lane, isNoteDownToUp);
        return;
    }
    if (MatchRecord record = CurrentGameActivity())
        record->AddPressedLane(pressed.lane);
    // Costs nothing if a note was just missed, because the miss has already cost health.
    if (!touching.HasMissedPlayerNote())
        MissPressButton(pressed.lane, isNoteDownToUp);
}

} // namespace rvx
