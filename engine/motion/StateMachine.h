/// Runs a controller on a figure: leads its layers from state to state and writes the pose.
#pragma once

#include "engine/motion/AnimatorController.h"
#include "engine/motion/Rig.h"

namespace engine {

class StateMachine {
public:
    /// The figure is the host's object. `rest` is a stored field of the host.
    StateMachine(Component& host, std::vector<RestValue>& rest) : host(host), rig(rest) {}

    /// Does nothing when it runs already. Another one starts in its first states, with the figure at rest.
    void Use(const AssetRef<AnimatorController>& controller);
    /// Looks for the parts again, and starts anew.
    void Rebind();
    void Restart();

    /// Null when there is none.
    float* Parameter(std::string_view name);
    /// At this time, in lengths of its clip; the pose is written at once. False when the layer has no such state.
    bool Play(size_t layer, std::string_view state, double time);
    void Update(float seconds);

    struct Playing {
        int state = -1;
        double time = 0;     ///< in lengths of the clip: grows past 1 when it loops
        bool isFresh = true; ///< events at its very start are still to come
    };
    size_t LayerCount() const { return layers.size(); }
    /// During a blend still the old one.
    const Playing& Current(size_t layer) const { return layers[layer].now; }
    /// The one that is seen: during a blend already the new one.
    const Playing& Shown(size_t layer) const { return layers[layer].Shown(); }
    const AnimatorState& StateOf(size_t layer, int state) const { return controller->layers[layer].states[state]; }
    float SpeedOf(const AnimatorState& state) const;

private:
    struct Layer {
        Playing now, next; ///< next: while it is blended in
        float blend = 0, blended = 0;
        Ease ease = Ease::Linear;
        std::vector<AnimatedValue> from;        ///< all values at the start of the blend
        std::vector<size_t> leaving;            ///< values on their way back to rest
        std::vector<std::vector<size_t>> slots; ///< for each state, of its clip's tracks

        bool IsBlending() const { return next.state >= 0; }
        const Playing& Shown() const { return IsBlending() ? next : now; }
    };

    void FindParts();
    void Advance(Layer& layer, const AnimatorLayer& data, float seconds);
    void MoveOn(Playing& playing, const AnimatorState& state, float seconds, bool raises);
    const AnimatorTransition* FindWay(const Layer& layer, const AnimatorLayer& data);
    bool IsOpen(const AnimatorTransition& way, double time, bool isBlending) const;
    void Enter(Layer& layer, int state, double time, float blend = 0, Ease ease = Ease::Linear);

    void WritePose();
    void Pose(Layer& layer, const AnimatorLayer& data);

    void CollectEvents(const AssetRef<AnimationClip>& clip, double from, double to);
    void RaiseEvents();
    void Raise(const AnimationEvent& event);

    Component& host;
    Rig rig;
    AssetRef<AnimatorController> controller;
    std::vector<float> parameters;
    std::vector<Layer> layers;
    bool isBound = false;

    struct Raised {
        AssetRef<AnimationClip> clip; ///< an earlier event may exchange the controller
        const AnimationEvent* event;
    };
    std::vector<Raised> raised;
};

} // namespace engine
