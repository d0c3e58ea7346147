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
    if (shownValue < 0 && !play->isPlaying()) // later it follows always: the kitchen heals between two songs
        return;
    float value = play->healthBar->iconSlider->Value();
    bool rises = value > shownValue, falls = value - shownValue < -0.0001f;
    if (shownValue < 0 || (rises && runWhenIncrease) || (falls && runWhenDescrease))
        shownValue = value;
    animator->speed = 0; // it moves by the health alone
    animator->PlayAt(animationName, 0, isReverse ? 1 - shownValue : shownValue);
}

} // namespace rvx
