/*
 * Passes a trigger call on to animators or clips; the beat version gets there through the
 * inherited Trigger, so the flash setting holds for it too.
 */
#include "game/play/triggers/AnimationTriggers.h"

#include "engine/object/Describe.h"
#include "game/data/SettingController.h"
#include "game/play/triggers/RandomTriggers.h"

namespace rvx {

using namespace engine;

DESCRIBE(AnimationTrigger)
{
    OPEN_CLASS()
    BASES(DoTrigger)
    FIELDS(animators, triggerName)
}

DESCRIBE(AnimationTick)
{
    OPEN_CLASS()
    BASES(AnimationTrigger, ITickable)
}

DESCRIBE(AnimationClipTrigger)
{
    OPEN_CLASS()
    BASES(DoTrigger)
    FIELDS(animations, numAnimationRandom)
}

void AnimationTrigger::Trigger()
{
    if (triggerName.find("flash") != std::string::npos && !SettingController::isFlashLightEnable)
        return;
    // Animators without this parameter are passed over, so one list may hold animators with
    // different parameters.
    for (const Ref<Animator>& animator : animators)
        if (animator && animator->HasParameter(triggerName))
            animator->SetTrigger(triggerName);
}

void AnimationClipTrigger::Trigger()
{
    // Asking for 5 of 3 clips lowers numAnimationRandom to 3, and it stays 3 if the list grows
    // later.
    for (const Ref<ClipPlayer>& animation :
         numAnimationRandom < 1 ? animations : TakeRandom(animations, numAnimationRandom))
        if (animation)
            animation->Play();
}

} // namespace rvx
