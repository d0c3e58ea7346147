/// Small animations that scenes start from triggers, buttons and clips.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/view/SpriteRenderer.h"
#include "game/play/triggers/LogicTrigger.h"

namespace rvx {

/// Plays states of the animator on the same object. Each state has the name of its clip.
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

/// Rotates its object. "0,0,360:2:-1" turns it once in two seconds, and repeats this for ever.
class GameObjectAnimation : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Sets the trigger that is called after each turn, or none if null.
    void SetLogicTrigger(engine::Ref<LogicTrigger> trigger) { logicTrigger = trigger; }
    void RotateObject(const std::string& anglesSecondsLoops);
    void RotateObjectByValue(const std::string& anglesSecondsLoops); ///< relative to its present rotation

private:
    void Turn(const std::string& anglesSecondsLoops, bool isRelative);

    engine::Ref<LogicTrigger> logicTrigger;
};

/// Shows one of several pictures at random, either at once or after the delay that belongs to the picture.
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
