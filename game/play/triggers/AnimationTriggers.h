/// Triggers that start animations.
#pragma once

#include "engine/motion/Animator.h"
#include "game/core/DoTrigger.h"
#include "game/sound/ITickable.h"

#include <string>

namespace rvx {

/// Sets a trigger in animators. If its name contains "flash", does nothing for players who have turned off flashes.
class AnimationTrigger : public DoTrigger {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Animator>> animators;
    std::string triggerName;

    void Trigger() override;
};

/// Does the same on each beat.
class AnimationTick : public AnimationTrigger, public ITickable {
public:
    void Describe(engine::Describer&);
    void Tick(int) override { Trigger(); }
};

/// Plays single clips.
class AnimationClipTrigger : public DoTrigger {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::ClipPlayer>> animations;
    int numAnimationRandom = 0; ///< how many of them are played, chosen at random; below 1: all

    void Trigger() override;
};

} // namespace rvx
