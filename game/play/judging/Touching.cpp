// Fingers: what they press, hold and let go.
#include "game/play/judging/Touching.h"

#include "engine/object/Time.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Camera.h"
#include "game/ads/AdsManager.h"
#include "game/content/characters/AutoPlaySkill.h"
#include "game/data/GameConfig.h"
#include "game/levels/LevelController.h"
#include "game/play/judging/NotesAsTheyWere.h"
#include "game/progress/LuckyItems.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

namespace {

bool ComesFirst(const Ref<BoxBase>& a, const Ref<BoxBase>& b)
{
    if (a->isTouched != b->isTouched) // a press is for what can still be hit
        return b->isTouched;
    if (a->priorityCheckTouch != b->priorityCheckTouch)
        return a->priorityCheckTouch < b->priorityCheckTouch;
    // The one that has come further.
    if (a->boxPosition.y != b->boxPosition.y)
        return (a->boxPosition.y < b->boxPosition.y) != a->isNoteDownToUp;
    return a->boxID < b->boxID;
}

} // namespace

static bool IsDown(const Touch& touch)
{
    return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled;
}

/// A finger that rests does now what it does.
static double TimeOf(const Touch& touch)
{
    return touch.phase == TouchPhase::Stationary ? Time::RealNow() : touch.time;
}

/// Fingers then take nothing from the notes: each is hit perfectly, and held to its end.
static bool DoesSkillPlay(const GameController& play)
{
    return AutoPlaySkill::TRIGGERED_AUTO_PLAY && !play.isTwoJivlerMode;
}

void GameController::HandleTouch() { touching.HandleFingers(); }

float Touching::WaySince(double time) const
{
    const double age = Time::RealNow() - std::max(time, notesMoveSince);
    return play.isPlaying() && age > 0 ? float(age) * play.boxSpeed * play.gameSpeed : 0;
}

/// What a frame brings happens in the order of the song: fingers act one after the other, and what comes to the notes
/// before a finger acts has happened to them by then.
void Touching::HandleFingers()
{
    if (LevelController::ins && LevelController::ins->isBotPlay)
        return;
    const std::vector<Touch>& touches = Input::Get().Touches();
    heldBefore.swap(holds);
    holds.clear();
    HoldOn(touches);
    std::ranges::stable_sort(acting, {}, TimeOf);
    for (const Touch& touch : acting) {
        actingAt = TimeOf(touch);
        const NotesAsTheyWere past(play, WaySince(actingAt));
        LetNotesPlay();
        if (play.TakesTouches())
            HandleFinger(touch);
    }
    actingAt = std::numeric_limits<double>::infinity();
    touchesKnownUntil = Input::Get().KnownUntil();
    const NotesAsTheyWere known(play, WaySince(touchesKnownUntil));
    LetNotesPlay();
    for (const Touch& touch : touches)
        if (IsDown(touch) && !IsBlocked(touch, preventTouchDownColliders))
            HoldNotes(touch); // up to now
    EndHoldsWithoutFinger();
    if (std::none_of(touches.begin(), touches.end(), IsDown)) {
        preventTouchDownColliders.clear();
        preventTouchUpColliders.clear();
    }
}

/// Fingers that stay on what they hold did so from the last frame on, also those that let go of it in this one.
void Touching::HoldOn(const std::vector<Touch>& touches)
{
    const NotesAsTheyWere past(play, WaySince(touchesKnownUntil));
    acting.clear();
    for (const Touch& touch : touches) {
        const bool isBlocked = IsBlocked(touch, preventTouchDownColliders);
        if (isBlocked && IsDown(touch))
            continue;
        const bool holdsAny = !isBlocked && touch.phase != TouchPhase::Began && HoldNotes(touch);
        if (holdsAny && IsDown(touch) && !SlidesBesideHold(touch))
            continue;
        const size_t before = acting.size();
        std::ranges::copy_if(Input::Get().Steps(), std::back_inserter(acting),
                             [&](const Touch& step) { return step.finger == touch.finger; });
        if (acting.size() == before)
            acting.push_back(touch); // it rests
    }
}

/// A finger reaches a little beside its lane. What another one holds there keeps it from no note of its own.
bool Touching::SlidesBesideHold(const Touch& touch)
{
    return touch.phase == TouchPhase::Moved && LaneOf(touch).lane != FingerOf(touch).lane &&
           std::ranges::none_of(holds, [&](const Hold& hold) {
               return hold.finger == touch.finger && std::ranges::find(heldBefore, hold) != heldBefore.end();
           });
}

/// It lies over the lanes, and opens a page.
static bool IsOnBanner(const Touch& touch)
{
    const Ref<AdsManager> ads = AdsManager::ins;
    return ads && ads->IsBannerDisplayed() && touch.position.y < ads->GetBannerHeight();
}

/// Where the whole screen is played, the pause and the skill lie over a lane.
static bool IsOnButton(const Touch& touch)
{
    return std::ranges::any_of(UiHits(touch.position),
                               [](const Ref<Graphic>& hit) { return bool(hit->GetObject().GetInParents<Button>()); });
}

/// Real fingers tremble. One that goes on sliding doesn't wait.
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
    constexpr double While = 0.4; // seconds
    if (!IsDown(touch)) {
        if (!IsBlocked(touch, preventTouchUpColliders))
            LiftFinger(touch);
        return;
    }
    const PressedLane pressed = LaneOf(touch);
    Finger& finger = FingerOf(touch);
    const bool isPress = touch.phase == TouchPhase::Began;
    if (isPress)
        finger = {};
    const bool isInLane = finger.lane == pressed.lane;
    if (!isInLane && actingAt - finger.since > While) // it has waited there for a note
        finger.lanesInVain &= ~finger.Bit();
    finger.BeAt(pressed.x, actingAt);
    if (isInLane || (!isPress && !play.CanSlideToNote()))
        return;
    finger.lane = pressed.lane;
    if (pressed.isInField && (!isPress || (!IsOnBanner(touch) && !IsOnButton(touch))))
        PressLane(touch, pressed);
}

/// Notes that hit themselves leave late presses behind, which aren't meant for the next note of the lane.
static bool IsForNoteBefore(GameController& play, const GameController::NoteRef& found)
{
    const float early = -found->WayOfLine();
    if (!play.touching.NotesHitThemselves() || !play.isPlaying() || play.isTwoJivlerMode || found->isTouched ||
        early <= 0 || play.GetBoxTouchedState(found) != GameController::JudgementKind::BAD)
        return false;
    return AnyNote(play, [&](const BoxBase& note) {
        const float late = note.WayOfLine();
        return note.isTouched && !note.isOpponent && note.lane == found->lane && late >= 0 && late < early;
    });
}

void Touching::PressLane(const Touch& touch, const PressedLane& pressed)
{
    // Who holds a note, or hits one at the same time, presses nothing wrong beside it.
    constexpr double SameTime = 1 / 60.0;
    notesBeside.clear();
    for (const Hold& hold : holds)
        if (!hold.note->Get<BoxBase>()->isTouchEnded)
            notesBeside.push_back(hold.note);
    Found& last = lastFound[pressed.isUpper];
    Finger& finger = FingerOf(touch);
    const NoteList& found = play.FindBoxesAtTouch(pressed, false, false);
    if (!found.empty() && !finger.IsGuessing() && !IsForNoteBefore(play, found.front())) {
        finger.lanesInVain &= ~finger.Bit();
        const NoteRef note = found.front();
        if (MatchRecord record = play.CurrentGameActivity())
            record->AddPressedLane(note->lane);
        play.PressBox(note);
        last = {&note->GetObject(), TimeOf(touch)};
        holds.push_back({touch.finger, last.note});
    } else if (play.HasPlayerNoteOnScreen() && !NotesHitThemselves()) {
        finger.lanesInVain |= finger.Bit();
    }
    if (TimeOf(touch) - last.time < SameTime)
        notesBeside.push_back(last.note);
    play.HandleEmptyPress(pressed, notesBeside, touch.phase != TouchPhase::Began);
}

/// Tells whether there are any.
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
    HoldNotes(touch); // up to this moment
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

void Touching::OnNotesGoOn()
{
    notesMoveSince = Time::RealNow();
    for (const ObjectRef& held : play.heldBoxes)
        if (held)
            held->Get<BoxBase>()->awaitsFinger = true;
    for (const Touch& touch : Input::Get().Touches())
        if (touch.time > touchesKnownUntil) // it came down while nobody listened
            FingerOf(touch) = {};
}

bool Touching::KnowsAllTouches() const { return Input::Get().KnownUntil() >= Time::RealNow(); }

// What is under a finger

static Vec3 PointOf(const GameController& play, const Touch& touch)
{
    return play.mainCamera->ScreenToWorld({touch.position.x, touch.position.y, 0});
}

PressedLane Touching::LaneOf(const Touch& touch) const
{
    const auto key = laneOfKey.find(touch.key);
    return key == laneOfKey.end() ? play.GetPressedLane(PointOf(play, touch)) : key->second;
}

PressedLane GameController::GetPressedLane(Vec3 position)
{
    const int lane = GetLanePress(position.x, false);
    const bool isInField = lane >= 0 && IsPressLine(position.x, position.y);
    return {lane, position.x, isTwoJivlerMode && position.y >= 0, isInField};
}

int GameController::GetLanePress(float x, bool)
{
    const Objects& lanes = GetDefaultBoxPos(false, false);
    auto distance = [x](const ObjectRef& lane) { return std::abs(lane->transform.Position().x - x); };
    auto nearest = std::min_element(lanes.begin(), lanes.end(),
                                    [&](const ObjectRef& a, const ObjectRef& b) { return distance(a) < distance(b); });
    return nearest == lanes.end() ? -1 : int(nearest - lanes.begin());
}

bool GameController::IsPressLine(float, float y) { return y <= 0; }

bool GameController::IsForFinger(NoteRef note, const PressedLane&) { return !note->isOpponent; }

const GameController::NoteList& GameController::FindBoxesAtTouch(const PressedLane& pressed, bool onlyLong,
                                                                 bool forRelease)
{
    touching.notesAtTouch.clear();
    auto collect = [&](auto isFound) {
        AnyNote(*this, [&](BoxBase& note) {
            const bool isLong = note.IsLongNote();
            if ((isLong || !onlyLong) && isFound(note, isLong))
                touching.notesAtTouch.push_back(&note);
            return false;
        });
    };
    collect([&](BoxBase& note, bool isLong) { return IsTouchOnBox(pressed, &note, isLong, forRelease); });
    if (touching.notesAtTouch.empty() && !forRelease)
        collect([&](BoxBase& note, bool isLong) {
            return !note.isMustTouchExactly && IsTouchNearBox(pressed, &note, isLong, forRelease);
        });
    std::sort(touching.notesAtTouch.begin(), touching.notesAtTouch.end(), ComesFirst);
    return touching.notesAtTouch;
}

/// The window reaches from before the head to behind the end, where a long note is as good as over: nobody begins to
/// hold it there, but who holds it does so to its end.
static bool IsInWindow(float x, const BoxBase& note, bool isLong, bool forRelease, float halfWidth, float halfHeight)
{
    if (isLong && forRelease && note.isTouched)
        return false;
    if (!isLong && note.isTouched)
        return false;
    const float way = note.WayOfLine();
    const float toEnd = note.IsBeingHeld() ? note.sizeY : note.sizeY - GameConfig::DEFAULT_BOX_SIZE / 2;
    return std::abs(x - note.boxPosition.x) <= halfWidth && way >= -halfHeight && way <= std::max(halfHeight, toEnd);
}

bool GameController::IsTouchOnBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease)
{
    // Whoever has hit it early holds it from then on.
    const float halfHeight =
        note->IsBeingHeld() ? GameConfig::OFFSET_BOX_TOUCHED * GetTouchAreaScale() : GameConfig::DEFAULT_BOX_SIZE / 2;
    return IsForFinger(note, pressed) && IsInWindow(pressed.x, *note, isLong, forRelease, BoxBase::SIZE_X, halfHeight);
}

bool GameController::IsTouchNearBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease)
{
    return IsForFinger(note, pressed) &&
           IsInWindow(pressed.x, *note, isLong, forRelease, BoxBase::SIZE_X + BoxBase::EXTRA_X,
                      GameConfig::OFFSET_BOX_TOUCHED * GetTouchAreaScale());
}

bool GameController::HasPlayerNoteOnScreen()
{
    const auto [low, high] = std::minmax(bottomLinePosition.y, topLinePosition.y);
    return AnyNote(*this, [low, high](const BoxBase& note) {
        return !note.isOpponent && note.boxPosition.y >= low && note.boxPosition.y <= high;
    });
}

bool Touching::HasMissedPlayerNote()
{
    return AnyNote(play, [this](BoxBase& note) {
        return !note.isOpponent && !note.isTouched && play.IsBoxPassTouchArea(&note) &&
               !play.isTriggerExitBottom1(&note);
    });
}

// What fingers do to notes

void GameController::PressBox(NoteRef note)
{
    if (State() == GameState::PAUSE_TUTORIAL || DoesSkillPlay(*this))
        note->TouchAtLine(); // it waits for the player, or hits itself: any moment is the right one
    else
        note->touchedBox();
    lastPressedBoxObject = &note->GetObject();
}

void GameController::HoldBox(NoteRef note)
{
    if (!note->canTouchLong)
        return;
    const float way = GetPerfectAreaPosition(note->isNoteDownToUp).y - note->boxPosition.y;
    note->longTouchedBox(note->isNoteDownToUp ? -way : way);
}

void GameController::ReleaseBox(NoteRef note)
{
    if (!note)
        return;
    note->touchEnd();
    lastPressedBoxObject.Reset();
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
    // While a hint is shown, a tap may mean its box.
    if (isSlide || !HasPlayerNoteOnScreen() || State() == GameState::PAUSE_TUTORIAL) {
        PlayTouchAnimMiss(pressed.lane, isNoteDownToUp);
        return;
    }
    if (MatchRecord record = CurrentGameActivity())
        record->AddPressedLane(pressed.lane);
    // A note that has just slipped by costs enough.
    if (!touching.HasMissedPlayerNote())
        MissPressButton(pressed.lane, isNoteDownToUp);
}

// Places where fingers mean something else

/// Keys mean their lanes, whatever lies there.
bool Touching::IsBlocked(const Touch& touch, const Colliders& colliders) const
{
    return touch.key == 0 && play.IsTouchBlocked(colliders, PointOf(play, touch));
}

bool GameController::IsTouchBlocked(const Colliders& colliders, Vec3 position)
{
    return std::any_of(colliders.begin(), colliders.end(), [position](const Ref<BoxCollider2D>& collider) {
        return collider && collider->WorldBounds().Contains({position.x, position.y});
    });
}

static void AddOnce(std::vector<Ref<BoxCollider2D>>& colliders, Ref<BoxCollider2D> collider)
{
    if (std::find(colliders.begin(), colliders.end(), collider) == colliders.end())
        colliders.push_back(collider);
}

void Touching::PushObjectPreventTouchDown(Ref<BoxCollider2D> collider) { AddOnce(preventTouchDownColliders, collider); }
void Touching::PushObjectPreventTouchUp(Ref<BoxCollider2D> collider) { AddOnce(preventTouchUpColliders, collider); }
void Touching::RemoveObjectPreventTouchDown(Ref<BoxCollider2D> collider)
{
    std::erase(preventTouchDownColliders, collider);
}
void Touching::RemoveObjectPreventTouchUp(Ref<BoxCollider2D> collider)
{
    std::erase(preventTouchUpColliders, collider);
}

} // namespace rvx
