/// The display of a lost play: the singer slides to the middle, then there is a button to go on. A press takes it there
/// at once. A stage may bring an animation of its own.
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

    std::vector<engine::Ref<engine::Object>> listGameOverObject; ///< not for stages with an animation of their own
    engine::Ref<engine::Animator> animator;                      ///< is told "Confirm" by whoever goes on
    engine::Ref<engine::Object> charSprite;
    engine::Ref<engine::Object> btnNext;            ///< with the other ways out beside it
    engine::Ref<engine::Label> nextText;            ///< tells whether the song can go on
    engine::Ref<engine::Object> freeNext, paidNext; ///< the second one, less bright, when that takes an advertisement
    engine::Ref<engine::Object> calmReplay, brightReplay; ///< the second one then: one button is always the bright one
    engine::Ref<engine::Slider> progress;                 ///< how far the song got
    engine::Ref<engine::Label> progressText;
    engine::Ref<engine::Object> btnDone;      ///< to the result, while the next button leads back into the song
    engine::Ref<engine::StepBack> backByNext; ///< while it doesn't
    engine::Vec3 charPosStart;                ///< where the singer stood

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

    double lastPress = 0;
};

/// Stands on such an animation, whose events call it.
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
