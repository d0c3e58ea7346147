/// Shows that the light has gone out, and what cost the last of the health, before the play is lost: the note that
/// slipped by, the wrong press, or the note that hurt. Any press then takes all of this to its end.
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

    /// Of this scene; there may be none.
    static engine::Ref<PreGameOverController> Instance() { return instance; }

    // Written with each loss
    GameOverReason gameOverReason = GameOverReason::NONE;
    engine::Ref<BoxBase> missNoteTarget, touchNoteTarget;
    int wrongTouchedLane = 0;
    /// The note's object will be another note.
    void Forget(const BoxBase& note);

    std::function<void()> onFinishPreGameOver;
    engine::Ref<engine::Label> damageText;
    engine::Ref<engine::Object> lightOut; ///< until another life, or until the stage is seen again
    engine::Ref<engine::Object> warning;  ///< of little health, until the light is out

    bool isHurried = false; ///< the player has seen enough of this loss

    void PreGameOver(std::function<void()> finish);
    void LightAgain();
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

    ObjectRef shownNote; ///< the copy in front of the stage

    static inline engine::Ref<PreGameOverController> instance;
};

} // namespace rvx
