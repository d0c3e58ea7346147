/// What fingers do in a frame, in the order of the song.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class Touching : public PlayPart {
public:
    explicit Touching(GameController& play) : PlayPart(play) { lastLaneByFinger.fill(-1); }

    using Colliders = GameController::Colliders;

    void HandleFingers();
    /// What comes to the notes without a finger.
    void LetNotesPlay();
    /// False after a long frame in which a finger did several things: the notes wait for the rest of them.
    bool KnowsAllTouches() const;
    bool HasMissedPlayerNote();

    // Places where fingers mean something else
    void PushObjectPreventTouchDown(engine::Ref<engine::BoxCollider2D> collider);
    void PushObjectPreventTouchUp(engine::Ref<engine::BoxCollider2D> collider);
    void RemoveObjectPreventTouchDown(engine::Ref<engine::BoxCollider2D> collider);
    void RemoveObjectPreventTouchUp(engine::Ref<engine::BoxCollider2D> collider);
    Colliders preventTouchDownColliders, preventTouchUpColliders;

    NoteList notesAtTouch; ///< the last that were found

private:
    void HoldOn(const std::vector<engine::Touch>& touches);
    void HandleFinger(const engine::Touch& touch, int index);
    void PressLane(const engine::Touch& touch, int index, engine::Vec3 point);
    bool HoldNotes(int index, engine::Vec3 point, Objects& notes);
    void LiftFinger(int index, engine::Vec3 point);
    engine::Vec3 PointOf(const engine::Touch& touch) const;

    Objects touchedBoxes, liftedBoxes; ///< in this frame
    std::vector<int> actingFingers;    ///< of this frame's touches those that do more than to hold on
    std::array<int, 20> lastLaneByFinger;
    ObjectRef lastFoundBox; ///< by a press, at this time
    double lastFoundTime = -1;
    double touchesKnownUntil = 0; ///< in the last frame
};

} // namespace rvx
