/// What fingers do in a frame, in the order of the song.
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
    /// How far the notes have gone since then.
    float WaySince(double time) const;
    /// What comes to the notes without a finger.
    void LetNotesPlay();
    /// False after a long frame in which a finger did several things: the notes wait for the rest of them.
    bool KnowsAllTouches() const;
    /// The notes move again: nobody has to be back on a held one at once.
    void OnNotesGoOn();
    bool HasMissedPlayerNote();
    /// A skill plays: who goes on pressing does nothing wrong.
    bool NotesHitThemselves() const;
    void OnNotesNeedFingers(); ///< again, from now on

    /// What a touch plays: a key knows it, a finger's place tells.
    PressedLane LaneOf(const engine::Touch& touch) const;
    std::map<int, PressedLane> laneOfKey; ///< told by LaneKeys

    // Places where fingers mean something else
    bool IsBlocked(const engine::Touch& touch, const Colliders& colliders) const;
    void PushObjectPreventTouchDown(engine::Ref<engine::BoxCollider2D> collider);
    void PushObjectPreventTouchUp(engine::Ref<engine::BoxCollider2D> collider);
    void RemoveObjectPreventTouchDown(engine::Ref<engine::BoxCollider2D> collider);
    void RemoveObjectPreventTouchUp(engine::Ref<engine::BoxCollider2D> collider);
    Colliders preventTouchDownColliders, preventTouchUpColliders;

    NoteList notesAtTouch;                                     ///< the last that were found
    double actingAt = std::numeric_limits<double>::infinity(); ///< when the finger did what is judged now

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
    std::vector<Hold> holds;           ///< in this frame, also short notes that were just hit
    std::vector<Hold> heldBefore;      ///< in the last one
    Objects notesBeside;               ///< of a press: with these it is no wrong one
    std::vector<engine::Touch> acting; ///< what fingers did in this frame besides holding on

    struct Finger {
        int lane = -1;                                    ///< where it was last
        float x = std::numeric_limits<float>::infinity(); ///< where it has rested
        double since = 0;                                 ///< since when

        void BeAt(float place, double time);
    };
    Finger& FingerOf(const engine::Touch& touch) { return fingers[size_t(touch.finger) % fingers.size()]; }
    std::array<Finger, engine::Input::Fingers> fingers;

    /// The lanes whose last visit by any finger hit nothing, while notes were on their way. When it is all of them,
    /// somebody slides to and fro without looking: then only a press hits.
    using Lanes = std::bitset<GameController::LaneCount>;
    Lanes lanesInVain[2]; ///< the second one of the upper of two players

    struct Found {
        ObjectRef note;
        double time = -1;
    };
    Found lastFound[2];           ///< by a press; the second one by the upper of two players
    double touchesKnownUntil = 0; ///< in the last frame
    double notesMoveSince = 0;
    double notesNeedFingersSince = -1;

    void AddIfDue(const NoteRef& note);
    void LetNotesPlayOfOneMoment();
    std::vector<DueNote> dueNotes; ///< a heap: what has waited longest is on top
    std::vector<DueNote> ofOneMoment;
};

} // namespace rvx
