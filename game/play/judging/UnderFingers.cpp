// Finds what is under a finger: a lane, notes, or an area that isn't meant for playing.
#include "engine/physics/BoxCollider2D.h"
#include "engine/view/Camera.h"
#include "game/data/GameConfig.h"
#include "game/play/judging/Touching.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/notes/NotesInPlay.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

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
    return {lane, position.x, false, isInField};
}

int GameController::GetLanePress(float x, bool isOpponent)
{
    const Objects& lanes = GetDefaultBoxPos(isOpponent, isOpponent);
    auto distance = [x](const ObjectRef& lane) { return std::abs(lane->transform.Position().x - x); };
    auto nearest = std::min_element(lanes.begin(), lanes.end(),
                                    [&](const ObjectRef& a, const ObjectRef& b) { return distance(a) < distance(b); });
    return nearest == lanes.end() ? -1 : int(nearest - lanes.begin());
}

bool GameController::IsPressLine(float, float y) { return y <= 0; }

bool GameController::IsForFinger(NoteRef note, const PressedLane&) { return !note->isOpponent; }

static bool ComesFirst(const Ref<BoxBase>& a, const Ref<BoxBase>& b)
{
    if (a->isTouched != b->isTouched) // notes that can still be hit come first
        return b->isTouched;
    if (a->priorityCheckTouch != b->priorityCheckTouch)
        return a->priorityCheckTouch < b->priorityCheckTouch;
    // Then the note that has moved further.
    if (a->boxPosition.y != b->boxPosition.y)
        return (a->boxPosition.y < b->boxPosition.y) != a->isNoteDownToUp;
    return a->boxID < b->boxID;
}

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

/// Returns true if a press at `x` can hit the note, or hold it. The window reaches from before the note's head to
/// behind it. For a long note it ends a little before the end, where the note is as good as over. A note that is
/// already held can be held to its end.
static bool IsInWindow(float x, const BoxBase& note, bool isLong, bool forRelease, float halfWidth, float halfHeight)
{
    if (isLong && forRelease && note.isTouched)
        return false;
    if (!isLong && note.isTouched)
        return false;
    const float way = note.DistanceBeyondTapArea();
    const float toEnd = note.IsBeingHeld() ? note.sizeY : note.sizeY - GameConfig::DEFAULT_BOX_SIZE / 2;
    return std::abs(x - note.boxPosition.x) <= halfWidth && way >= -halfHeight && way <= std::max(halfHeight, toEnd);
}

bool GameController::IsTouchOnBox(const PressedLane& pressed, NoteRef note, bool isLong, bool forRelease)
{
    // A held note may have been hit early, so it can be held from the same distance at which notes can be hit.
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

// Areas in which fingers don't play notes

/// Returns true if the touch is in one of the areas. Keys are never blocked: they press their lane, whatever covers it.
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
