/// The screen of a lost song: the singer slides to the middle, then the buttons appear. A press shortens the movement.
/// A stage can have an animation of its own instead.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/StepBack.h"

#include <vector>

namespace rvx {

class GameOverController : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> listGameOverObject; ///< hidden if the stage has an animation of its own
    engine::Ref<engine::Animator> animator;                      ///< gets the trigger "Confirm" after a choice
    engine::Ref<engine::Object> charSprite;
    engine::Ref<engine::Object> btnNext; ///< parent of all buttons
    engine::Ref<engine::Label> nextText; ///< CONTINUE or RESULT
    /// Looks of the next button. If continuing costs an advertisement, it is paidNext, which is less bright.
    engine::Ref<engine::Object> freeNext, paidNext;
    /// Looks of the replay button. It is brightReplay together with paidNext, so that one button is always bright.
    engine::Ref<engine::Object> calmReplay, brightReplay;
    engine::Ref<engine::Slider> progress; ///< how far the player got in the song
    engine::Ref<engine::Label> progressText;
    engine::Ref<engine::Object> btnDone; ///< leads to the result; hidden if the next button does that
    /// Lets Escape press the next button. Only enabled if that button leads to the result.
    engine::Ref<engine::StepBack> backByNext;
    engine::Vec3 charPosStart; ///< the singer's place on the stage, where the movement starts

    void OnClickNextBtn();
    void OnClickDoneBtn();

    void OnEnabled() override;
    void OnFrame() override;

private:
    static bool HasStageAnimation();
    void ShowProgress();
    void TellWhatNextDoes();
    void Hurry();
    void ShowNextButton();
    void WatchPresses();
    void TakePresses(bool);
    void Confirm(void (GameOverController::*then)());
    void OnConfirmAnimationDone();
    void GiveUp();

    double shownAt = 0, lastPress = 0; ///< in real time
};

/// Plays the sounds of a stage's own animation for a lost song. The animation calls these functions as events.
class GameOverSubstate : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<engine::AnimationClip> deathAnim;
    engine::AudioClipRef deathSound, loopSound, endSound;

    void firstDeath();
    void coolStartDeath();
    void endBullshit();
};

} // namespace rvx
