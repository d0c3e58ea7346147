/// Triggers that set things in motion.
#pragma once

#include "engine/motion/Animator.h"
#include "game/core/DoTrigger.h"
#include "game/sound/ITickable.h"

#include <string>

namespace rvx {

/// Sets a trigger of animators. Names with "flash" in them do nothing for players who have turned flashes off.
class AnimationTrigger : public DoTrigger {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Animator>> animators;
    std::string triggerName;

    void Trigger() override;
};

/// The same on every beat.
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
    int numAnimationRandom = 0; ///< so many of them at random; below 1 all

    void Trigger() override;
};

} // namespace rvx
