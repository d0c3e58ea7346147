/// Brings figures to life. An Animator runs a controller, a state machine over clips; a ClipPlayer plays one clip.
/// Both move their object and the parts below it, after the tweens: what their clips change is theirs.
#pragma once

#include "engine/motion/StateMachine.h"

namespace engine {

/// What both have in common: a turn in each frame, and the figure at rest.
class Animated : public Component {
public:
    void Describe(Describer&);
    void OnEnabled() override;
    void OnDisabled() override;

    float speed = 1; ///< 0 holds the pose

    /// Moves on by so many seconds, at any speed. Runs by itself in every frame.
    void Update(float seconds);

protected:
    /// False when there is nothing to run.
    virtual bool Prepare() = 0;

    std::vector<RestValue> rest;
    StateMachine machine{*this, rest};
};

class Animator : public Animated {
public:
    void Describe(Describer&);

    AssetRef<AnimatorController> controller; ///< may be exchanged at any time

    // Names that the controller lacks are harmless: whoever asks doesn't know the figure.
    bool HasParameter(std::string_view name) const;
    /// Stays set until a transition takes it.
    void SetTrigger(const std::string& name);
    void ResetTrigger(const std::string& name);
    void SetFlag(std::string_view name, bool value);
    void SetNumber(std::string_view name, float value);

    /// In the first layer that has this state; false when none has it. One that runs already goes on.
    bool Play(const std::string& state);
    /// At a part of its length; the pose is there at once. Called in each frame it winds the state to and fro.
    void PlayAt(std::string_view state, int layer, float time);

    struct State {
        std::string_view name; ///< empty without a controller
        float time = 0;        ///< in lengths of its clip; grows past 1 when it loops
        float speed = 0;
    };
    /// While another state is blended in, still the old one.
    State CurrentState(int layer = 0);

    /// After changes in the figure: looks for all parts again and starts anew.
    void Rebind();

private:
    bool Prepare() override
    {
        machine.Use(controller);
        return controller != nullptr;
    }
    void SetParameter(std::string_view name, float value);
};

class ClipPlayer : public Animated {
public:
    void Describe(Describer&);
    void OnEnabled() override;

    AssetRef<AnimationClip> clip;
    bool playAtOnce = true; ///< when it becomes active

    /// From the start.
    void Play();
    void Stop();   ///< where it stands
    void Finish(); ///< the pose at its end, as if it had been played: nothing happens on the way
    bool IsPlaying() const { return isPlaying; }

private:
    bool Prepare() override;

    AssetRef<AnimatorController> controller; ///< of one state
    bool isPlaying = false;
};

} // namespace engine
