/// Runs a controller on a figure: takes each layer from state to state, and writes the pose.
#pragma once

#include "engine/motion/AnimatorController.h"
#include "engine/motion/Rig.h"

namespace engine {

class StateMachine {
public:
    /// Animates the host's object. `rest` is a field of the host that is stored with it.
    StateMachine(Component& host, std::vector<RestValue>& rest) : host(host), rig(rest) {}

    /// Does nothing if this controller is already running. Otherwise starts it with the figure at rest and the first
    /// state of each layer.
    void Use(const AssetRef<AnimatorController>& controller);
    /// Looks for the parts again, and starts from the beginning.
    void Rebind();
    void Restart();

    /// Returns null if there is no such parameter.
    float* Parameter(std::string_view name);
    /// Starts the state at `time`, in lengths of its clip, and writes the pose at once. Returns false if the layer has
    /// no such state.
    bool Play(size_t layer, std::string_view state, double time);
    void Update(float seconds);

    struct Playing {
        int state = -1;
        double time = 0;     ///< in lengths of the clip; grows beyond 1
        bool isFresh = true; ///< events at its start were not raised yet
    };
    size_t LayerCount() const { return layers.size(); }
    /// Returns the state of a layer. During a blend, this is still the old state.
    const Playing& Current(size_t layer) const { return layers[layer].now; }
    /// Returns the visible state. During a blend, this is already the new state.
    const Playing& Shown(size_t layer) const { return layers[layer].Shown(); }
    const AnimatorState& StateOf(size_t layer, int state) const { return controller->layers[layer].states[state]; }
    float SpeedOf(const AnimatorState& state) const;

private:
    struct Layer {
        Playing now, next; ///< `next` is only set during a blend
        float blend = 0, blended = 0;
        Ease ease = Ease::Linear;
        std::vector<AnimatedValue> from;        ///< values at the start of the blend
        std::vector<size_t> leaving;            ///< values that return to rest
        std::vector<std::vector<size_t>> slots; ///< for each state, the values that the tracks of its clip change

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
        AssetRef<AnimationClip> clip; ///< kept, because an earlier event may replace the controller
        const AnimationEvent* event;
    };
    std::vector<Raised> raised;
};

} // namespace engine
