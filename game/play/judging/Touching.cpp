// Fingers: what they press, hold and let go.
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/physics/BoxCollider2D.h"
#include "game/data/GameConfig.h"
#include "game/menus/levels/LevelController.h"
#include "game/play/notes/NotesInPlay.h"
#include "game/progress/LuckyItems.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

namespace {

/// Shows the notes where they were when a finger did something, for as long as it stands. Judgements don't depend on
/// the frame rate then.
class NotesAsTheyWere {
public:
    NotesAsTheyWere(GameController& play, const Touch& touch) : play(play)
    {
        const double age = Time::RealNow() - touch.time;
        if (play.isPlaying() && age > 0)
            Shift(way = float(age) * play.boxSpeed * play.gameSpeed);
    }
    ~NotesAsTheyWere() { Shift(-way); }
    NotesAsTheyWere(const NotesAsTheyWere&) = delete;

private:
    void Shift(float distance)
    {
        if (distance != 0)
            AnyNote(play, [distance](BoxBase& note) {
                note.boxPosition.y += note.isNoteDownToUp ? -distance : distance;
                return false;
            });
    }

    GameController& play;
    float way = 0;
};

bool ComesFirst(const Ref<BoxBase>& a, const Ref<BoxBase>& b)
{
    if (a->priorityCheckTouch != b->priorityCheckTouch)
        return a->priorityCheckTouch < b->priorityCheckTouch;
    // The one that has come further.
    if (a->boxPosition.y != b->boxPosition.y)
        return (a->boxPosition.y < b->boxPosition.y) != a->isNoteDownToUp;
    return a->boxID < b->boxID;
}

} // namespace

static bool Has(const GameController::Objects& notes, const Ref<Object>& note)
{
    return std::find(notes.begin(), notes.end(), note) != notes.end();
}

/// Fingers no longer find a long note a little before its end. Up to there it was held, whatever the frame rate.
static void CompleteHold(const GameController& play, BoxBase& note, float lineY)
{
    const float way = note.isNoteDownToUp ? note.boxPosition.y - lineY : lineY - note.boxPosition.y;
    const float found = std::max(GameConfig::OFFSET_BOX_TOUCHED * play.GetTouchAreaScale(),
                                 note.sizeY - GameConfig::DEFAULT_BOX_SIZE / 2);
    if (note.canTouchLong && way > found)
        note.heldLength = std::max(note.heldLength, std::min(found, note.sizeY));
}

void GameController::HandleTouch()
{
    if (LevelController::ins && LevelController::ins->isBotPlay)
        return;
    touchedBoxes.clear();
    liftedBoxes.clear();
    bool isFingerDown = false;
    const std::vector<Touch>& touches = Input::Get().Touches();
    for (size_t i = 0; i < touches.size(); ++i)
        isFingerDown |= HandleFinger(touches[i], int(i));

    for (size_t i = 0; i < heldBoxes.size(); ++i) {
        const ObjectRef held = heldBoxes[i];
        const NoteRef note = held && !Has(touchedBoxes, held) ? held->Get<BoxBase>() : nullptr;
        if (!note)
            continue;
        if (!Has(liftedBoxes, held))
            CompleteHold(*this, *note, GetPerfectAreaPosition(note->isNoteDownToUp).y);
        note->touchEnd();
    }
    heldBoxes.swap(touchedBoxes);
    if (!isFingerDown) {
        preventTouchDownColliders.clear();
        preventTouchUpColliders.clear();
    }
}

/// Tells whether the finger is on the screen.
bool GameController::HandleFinger(const Touch& touch, int index)
{
    const Vec3 point = mainCamera->ScreenToWorld({touch.position.x, touch.position.y, 0});
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) {
        if (!IsTouchBlocked(preventTouchUpColliders, point))
            LiftFinger(touch, index, point);
        return false;
    }
    if (IsTouchBlocked(preventTouchDownColliders, point))
        return true;
    const bool isNew = touch.phase == TouchPhase::Began;
    if (!isNew && HoldNotes(index, point, touchedBoxes))
        return true;
    const int lane = GetLanePress(point.x, false);
    int& lastLane = lastLaneByFinger[size_t(touch.finger) % lastLaneByFinger.size()];
    if (isNew || (CanSlideToNote() && lastLane != lane)) {
        PressLane(touch, index, point);
        lastLane = lane;
    }
    return true;
}

void GameController::PressLane(const Touch& touch, int index, Vec3 point)
{
    const NotesAsTheyWere past(*this, touch);
    const Vec3 position{point.x, 0, 0};
    const NoteList& found = FindBoxesAtTouch(position, false, false);
    if (!found.empty()) {
        const NoteRef note = found.front();
        if (MatchRecord record = CurrentGameActivity())
            record->AddPressedLane(note->lane);
        PressBox(note, index, position, {point.x, point.y});
        touchedBoxes.push_back(&note->GetObject());
    }
    HandleEmptyPress({point.x, point.y}, touchedBoxes, touch.phase != TouchPhase::Began);
}

/// Tells whether there are any, and adds them to `notes`.
bool GameController::HoldNotes(int index, Vec3 point, Objects& notes)
{
    const Vec3 position{point.x, 0, 0};
    bool holdsAny = false;
    for (const NoteRef& note : FindBoxesAtTouch(position, true, false)) {
        if (!note->canTouchLong)
            continue;
        holdsAny = true;
        HoldBox(note, index, position);
        notes.push_back(&note->GetObject());
    }
    return holdsAny;
}

void GameController::LiftFinger(const Touch& touch, int index, Vec3 point)
{
    const NotesAsTheyWere past(*this, touch);
    HoldNotes(index, point, liftedBoxes); // up to this moment
    for (const NoteRef& note : FindBoxesAtTouch({point.x, 0, 0}, false, true))
        ReleaseBox(note, index);
}

// What is under a finger

int GameController::GetLanePress(float x, bool)
{
    const Objects& lanes = GetDefaultBoxPos(false, false);
    auto distance = [x](const ObjectRef& lane) { return std::abs(lane->transform.Position().x - x); };
    auto nearest = std::min_element(lanes.begin(), lanes.end(),
                                    [&](const ObjectRef& a, const ObjectRef& b) { return distance(a) < distance(b); });
    return nearest == lanes.end() ? -1 : int(nearest - lanes.begin());
}

bool GameController::IsPressLine(float, float y) { return y <= 0; }

const GameController::NoteList& GameController::FindBoxesAtTouch(Vec3 position, bool onlyLong, bool forRelease)
{
    const Vec3 point = ToPerfectLine(position);
    notesAtTouch.clear();
    auto collect = [&](auto isFound) {
        AnyNote(*this, [&](BoxBase& note) {
            const bool isLong = note.IsLongNote();
            if ((isLong || !onlyLong) && isFound(note, isLong))
                notesAtTouch.push_back(&note);
            return false;
        });
    };
    collect([&](BoxBase& note, bool isLong) { return IsTouchOnBox(point, &note, isLong, forRelease); });
    if (notesAtTouch.empty() && !forRelease)
        collect([&](BoxBase& note, bool isLong) {
            return !note.isMustTouchExactly && IsTouchNearBox(point, &note, isLong, forRelease);
        });
    std::sort(notesAtTouch.begin(), notesAtTouch.end(), ComesFirst);
    return notesAtTouch;
}

/// The window reaches from below the head to above the end, where a long note is as good as over.
static bool IsInWindow(Vec3 point, const BoxBase& note, bool isLong, bool forRelease, float halfWidth, float halfHeight)
{
    if (isLong && forRelease && note.isTouched)
        return false;
    if (note.isOpponent || (!isLong && note.isTouched))
        return false;
    const Vec3 place = note.boxPosition;
    const float toEnd = note.sizeY - GameConfig::DEFAULT_BOX_SIZE / 2;
    return std::abs(point.x - place.x) <= halfWidth && point.y >= place.y - halfHeight &&
           point.y <= place.y + std::max(halfHeight, toEnd);
}

bool GameController::IsTouchOnBox(Vec3 position, NoteRef note, bool isLong, bool forRelease)
{
    return IsInWindow(position, *note, isLong, forRelease, BoxBase::SIZE_X, GameConfig::DEFAULT_BOX_SIZE / 2);
}

bool GameController::IsTouchNearBox(Vec3 position, NoteRef note, bool isLong, bool forRelease)
{
    return IsInWindow(position, *note, isLong, forRelease, BoxBase::SIZE_X + BoxBase::EXTRA_X,
                      GameConfig::OFFSET_BOX_TOUCHED * GetTouchAreaScale());
}

bool GameController::HasPlayerNoteOnScreen()
{
    const auto [low, high] = std::minmax(bottomLinePosition.y, topLinePosition.y);
    return AnyNote(*this, [low, high](const BoxBase& note) {
        return !note.isOpponent && note.boxPosition.y >= low && note.boxPosition.y <= high;
    });
}

bool GameController::HasMissedPlayerNote()
{
    return AnyNote(*this,
                   [this](BoxBase& note) { return !note.isOpponent && !note.isTouched && IsBoxPassTouchArea(&note); });
}

// What fingers do to notes

void GameController::PressBox(NoteRef note, int, Vec3, Vec2 touchPoint)
{
    if (!IsPressLine(touchPoint.x, touchPoint.y))
        return;
    if (!note->isOpponent)
        note->touchedBox();
    lastPressedBoxObject = &note->GetObject();
}

void GameController::HoldBox(NoteRef note, int, Vec3)
{
    if (!note->canTouchLong)
        return;
    const float way = GetPerfectAreaPosition(note->isNoteDownToUp).y - note->boxPosition.y;
    note->longTouchedBox(note->isNoteDownToUp ? -way : way);
}

void GameController::ReleaseBox(NoteRef note, int)
{
    if (!note)
        return;
    note->touchEnd();
    lastPressedBoxObject.Reset();
    std::erase(heldBoxes, ObjectRef(&note->GetObject()));
}

void GameController::HandleEmptyPress(Vec2 touchPoint, const Objects& touchedNotes, bool isSlide)
{
    const bool isInField = IsPressLine(touchPoint.x, touchPoint.y);
    const int lane = GetLanePress(touchPoint.x, false);
    const float lineY = GetPerfectAreaPosition(isNoteDownToUp).y;
    if (isInField && ILuckyItems::current &&
        ILuckyItems::current->HandleTouch(touchPoint.x, lineY, 0, isNoteDownToUp)) {
        PlayTouchAnim(lane, isNoteDownToUp);
        return;
    }
    if (!touchedNotes.empty() || !isInField)
        return;
    if (isSlide || !HasPlayerNoteOnScreen()) {
        PlayTouchAnimMiss(lane, isNoteDownToUp);
        return;
    }
    if (MatchRecord record = CurrentGameActivity())
        record->AddPressedLane(lane);
    // A note that has just slipped by costs enough.
    if (lane >= 0 && !HasMissedPlayerNote())
        MissPressButton(lane, isNoteDownToUp);
}

// Places where fingers mean something else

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

void GameController::PushObjectPreventTouchDown(Ref<BoxCollider2D> collider)
{
    AddOnce(preventTouchDownColliders, collider);
}
void GameController::PushObjectPreventTouchUp(Ref<BoxCollider2D> collider)
{
    AddOnce(preventTouchUpColliders, collider);
}
void GameController::RemoveObjectPreventTouchDown(Ref<BoxCollider2D> collider)
{
    std::erase(preventTouchDownColliders, collider);
}
void GameController::RemoveObjectPreventTouchUp(Ref<BoxCollider2D> collider)
{
    std::erase(preventTouchUpColliders, collider);
}

} // namespace rvx
