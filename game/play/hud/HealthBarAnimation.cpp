#include "game/play/hud/HealthBarAnimation.h"

#include "engine/object/Describe.h"
#include "game/play/GameController.h"
#include "game/play/hud/HealthBar.h"

namespace rvx {

using namespace engine;

DESCRIBE(HealthBarAnimation)
{
    FIELDS(animator, animationName, runWhenIncrease, runWhenDescrease, isReverse, shownValue)
    OPEN_CLASS()
}

void HealthBarAnimation::OnFrame()
{
    Ref<GameController> play = GameController::THIS;
    if (!animator || !play || !play->healthBar || !play->healthBar->iconSlider)
        return;
    // only before the first frame of the play, because the health can also change between two songs, as in the kitchen
    if (shownValue < 0 && !play->isPlaying())
        return;
    float value = play->healthBar->iconSlider->Value();
    bool rises = value > shownValue, falls = value - shownValue < -0.0001f;
    if (shownValue < 0 || (rises && runWhenIncrease) || (falls && runWhenDescrease))
        shownValue = value;
    animator->speed = 0; // only the health moves the animation
    animator->PlayAt(animationName, 0, isReverse ? 1 - shownValue : shownValue);
}

} // namespace rvx
