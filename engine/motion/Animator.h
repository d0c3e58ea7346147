/// Components that animate figures. An Animator runs a controller, which is a state machine that plays clips; a
/// ClipPlayer plays one clip. Both change their object and the parts below it, after the tweens, so that their values
/// override those of tweens.
#pragma once

#include "engine/motion/StateMachine.h"

namespace engine {

/// The common base of both: updates the figure in each frame, and keeps its values at rest.
class Animated : public Component {
public:
    void Describe(Describer&);
    void OnEnabled() override;
    void OnDisabled() override;

    float speed = 1; ///< 0 stops the animation in its pose

    /// Advances the animation by this time, without multiplying it by `speed`. Called automatically in each frame.
    void Update(float seconds);

protected:
    /// Returns false if there is nothing to play.
    virtual bool Prepare() = 0;

    std::vector<RestValue> rest;
    StateMachine machine{*this, rest};
};

class Animator : public Animated {
public:
    void Describe(Describer&);

    AssetRef<AnimatorController> controller; ///< may be replaced at any time

    // If the controller has no such parameter, these functions do nothing, because callers don't know which ones a
    // figure has.
    bool HasParameter(std::string_view name) const;
    /// The trigger stays set until a transition uses it.
    void SetTrigger(const std::string& name);
    void ResetTrigger(const std::string& name);
    void SetFlag(std::string_view name, bool value);
    void SetNumber(std::string_view name, float value);

    /// Starts the state in the first layer that has it. If the layer already shows this state, it continues. Returns
    /// false if no layer has it.
    bool Play(const std::string& state);
    /// Starts the state at `time`, in lengths of its clip, and shows the pose at once. Called in each frame, it can
    /// play the state forwards and backwards.
    void PlayAt(std::string_view state, int layer, float time);

    struct State {
        std::string_view name; ///< empty without a controller
        float time = 0;        ///< in lengths of its clip; grows beyond 1
        float speed = 0;
    };
    /// Returns the state of a layer. During a blend, this is still the old state.
    State CurrentState(int layer = 0);

    /// Looks for all parts again and starts from the beginning. Call it after changes to the figure's parts.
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

    /// Plays the clip from its start.
    void Play();
    void Stop();   ///< keeps the current pose
    void Finish(); ///< shows the last pose, without the events on the way
    bool IsPlaying() const { return isPlaying; }

private:
    bool Prepare() override;

    AssetRef<AnimatorController> controller; ///< made for the clip, with one state
    bool isPlaying = false;
};

} // namespace engine
