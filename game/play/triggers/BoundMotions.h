/// Small movements that scenes bind to triggers, buttons and clips.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/view/SpriteRenderer.h"
#include "game/play/triggers/LogicTrigger.h"

namespace rvx {

/// Lets the animator beside it play the state that is named like a clip.
class AnimationController : public engine::Component {
public:
    void Describe(engine::Describer&);
    using ClipRef = engine::AssetRef<engine::AnimationClip>;

    std::vector<ClipRef> animationClips;

    void PlayAnimation(ClipRef clip);
    void PlayRandomAnimation();

    void OnCreated() override { animator = Get<engine::Animator>(); }

private:
    engine::Ref<engine::Animator> animator;
};

/// Turns its object: "0,0,360:2:-1" once around every two seconds, for ever.
class GameObjectAnimation : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Triggered after each turn. None: nobody is.
    void SetLogicTrigger(engine::Ref<LogicTrigger> trigger) { logicTrigger = trigger; }
    void RotateObject(const std::string& anglesSecondsLoops);
    void RotateObjectByValue(const std::string& anglesSecondsLoops); ///< from where it stands

private:
    void Turn(const std::string& anglesSecondsLoops, bool isRelative);

    engine::Ref<LogicTrigger> logicTrigger;
};

/// Shows one of several pictures, at once or after the time that belongs to it.
class RandomEnableSprite : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::SpriteRef> sprites;
    std::vector<float> timeDelays; ///< seconds, one for each sprite
    engine::Ref<engine::SpriteRenderer> spriteRenderer;

    void RandomEnableSpriteInstant();
    void RandomEnableSpriteWithDelay();

private:
    bool HasSprites() const;
    static engine::Routine EnableSpriteAfterDelay(engine::Ref<engine::SpriteRenderer> target, engine::SpriteRef sprite,
                                                  float delay);
};

} // namespace rvx
