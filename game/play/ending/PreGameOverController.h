/// Darkens the stage when the health has run out, and shows what has caused it: a missed note, a wrong press, or a note
/// that hurts. A press skips this.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Label.h"
#include "game/play/notes/BoxBase.h"

#include <functional>

namespace rvx {

enum class GameOverReason { NONE, MISS_NOTE, WRONG_NOTE, OP_DAMAGE, HURT_NOTE };

class PreGameOverController : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { instance = this; }

    /// Returns the controller of this scene, or null if the scene has none.
    static engine::Ref<PreGameOverController> Instance() { return instance; }

    // Set at each loss of health
    GameOverReason gameOverReason = GameOverReason::NONE;
    engine::Ref<BoxBase> missNoteTarget, touchNoteTarget;
    int wrongTouchedLane = 0;
    /// Clears references to this note, because its object will be reused for another note.
    void Forget(const BoxBase& note);

    std::function<void()> onFinishPreGameOver;
    engine::Ref<engine::Label> damageText;
    engine::Ref<engine::Object> lightOut; ///< darkens the stage until a revival, or until the stage is shown again
    engine::Ref<engine::Object> warning;  ///< warns of low health; hidden when the stage gets dark

    bool isHurried = false; ///< the player has skipped the animation

    void PreGameOver(std::function<void()> finish);
    void BrightenStage();
    virtual engine::Routine PlayMissNoteAnimation();
    virtual engine::Routine PlayWrongNoteAnimation();
    virtual engine::Routine PlayHurtNoteAnimation();
    virtual engine::Routine PlayDefaultFailAnimation();

private:
    using ObjectRef = engine::Ref<engine::Object>;

    engine::Routine Play(GameOverReason reason);
    engine::Routine AnimationOf(GameOverReason reason);
    ObjectRef CopyNote(engine::Ref<BoxBase> note, ObjectRef parent);
    ObjectRef MakeNote(int lane);
    void ShowFault(int lane);
    engine::Routine Pulse(ObjectRef note, int lane);
    engine::Routine Finish(int lane);

    ObjectRef shownNote; ///< copy of the note in front of the stage

    static inline engine::Ref<PreGameOverController> instance;
};

} // namespace rvx
