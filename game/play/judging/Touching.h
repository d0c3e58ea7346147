/// Handles touches and lane keys. Everything that fingers did since the last frame is handled in the order in which it
/// happened.
#pragma once

#include "engine/input/Input.h"
#include "game/play/PlayPart.h"

#include <bitset>
#include <limits>
#include <map>

namespace rvx {

class Touching : public PlayPart {
public:
    explicit Touching(GameController& play) : PlayPart(play) {}

    using Colliders = GameController::Colliders;

    void HandleFingers();
    /// Returns how far the notes have moved since that time.
    float WaySince(double time) const;
    /// Handles events that happen to notes without a finger, such as automatic hits, ends of holds and misses.
    void HandleDueEvents();
    /// Returns false after a long frame in which a finger did several things, because the input tells the rest of them
    /// in the next frames. Until then, the notes aren't judged up to the present time.
    bool KnowsAllTouches() const;
    /// Must be called when the notes move again after a stop. Gives players time to put their fingers back on held
    /// notes.
    void OnNotesResumed();
    bool HasMissedPlayerNote();
    /// Returns true during automatic play and for a moment after it. Empty presses then cost nothing.
    bool NotesHitThemselves() const;
    void OnNotesNeedFingers(); ///< called when automatic play ends

    /// Returns the lane that a touch plays. A key has a fixed lane, a finger the one at its position.
    PressedLane LaneOf(const engine::Touch& touch) const;
    std::map<int, PressedLane> laneOfKey; ///< set by LaneKeys

    // Areas in which fingers don't play notes
    bool IsBlocked(const engine::Touch& touch, const Colliders& colliders) const;
    void PushObjectPreventTouchDown(engine::Ref<engine::BoxCollider2D> collider);
    void PushObjectPreventTouchUp(engine::Ref<engine::BoxCollider2D> collider);
    void RemoveObjectPreventTouchDown(engine::Ref<engine::BoxCollider2D> collider);
    void RemoveObjectPreventTouchUp(engine::Ref<engine::BoxCollider2D> collider);
    Colliders preventTouchDownColliders, preventTouchUpColliders;

    NoteList notesAtTouch;                                     ///< the result of the last FindBoxesAtTouch
    double actingAt = std::numeric_limits<double>::infinity(); ///< time of the touch that is judged now

    struct DueNote {
        float overdue;
        int id;
        NoteRef note;
    };

private:
    void HoldOn(const std::vector<engine::Touch>& touches);
    void HandleFinger(const engine::Touch& touch);
    void PressLane(const engine::Touch& touch, const PressedLane& pressed);
    bool HoldNotes(const engine::Touch& touch);
    void LiftFinger(const engine::Touch& touch);
    void EndHoldsWithoutFinger();
    bool IsHeld(const ObjectRef& note) const;

    struct Hold {
        int finger;
        ObjectRef note;
        bool operator==(const Hold&) const = default;
    };
    bool HoldsUntilThen(const engine::Touch& touch) const;
    bool SlidesBesideHold(const engine::Touch& touch);
    std::vector<Hold> holds;           ///< of this frame, including short notes that were just hit
    std::vector<Hold> heldBefore;      ///< of the last frame
    Objects notesBeside;               ///< notes held or hit at the time of a press, which then isn't wrong
    std::vector<engine::Touch> acting; ///< touches of this frame that do more than hold a note

    struct Finger {
        int lane = -1;                                    ///< the last lane
        float x = std::numeric_limits<float>::infinity(); ///< position at which it rests
        double since = 0;                                 ///< when it came to rest there

        void BeAt(float place, double time);
    };
    Finger& FingerOf(const engine::Touch& touch) { return fingers[size_t(touch.finger) % fingers.size()]; }
    std::array<Finger, engine::Input::Fingers> fingers;

    /// Lanes in which a finger hit nothing at its last visit, although notes were on their way. If this is true for all
    /// lanes, the player slides to and fro without aiming, and only presses can hit notes. A lane is removed when a
    /// note is hit in it, or when a finger has rested in it.
    using Lanes = std::bitset<GameController::LaneCount>;
    Lanes lanesWithoutHit[2]; ///< the second one belongs to the upper or right one of two players

    struct Found {
        ObjectRef note;
        double time = -1;
    };
    Found lastFound[2];           ///< the last note that was hit; the second one by the upper or right player
    double touchesKnownUntil = 0; ///< Input::KnownUntil of the last frame
    double notesMoveSince = 0;
    double notesNeedFingersSince = -1;

    void AddIfDue(const NoteRef& note);
    void HandleEventsOfOneMoment();
    std::vector<DueNote> dueNotes; ///< a heap with the most overdue event on top
    std::vector<DueNote> ofOneMoment;
};

} // namespace rvx
