/*
 * Advances the states of each layer, mixes their clips into one pose, and raises the events that
 * were passed. Update first binds the parts, then moves the layers and takes transitions, then
 * writes the pose, and calls event methods last. The layers share the parameters and the rig, so a
 * later layer sees what an earlier one did to both in the same frame. The slot numbers in the
 * layers belong to the present binding: whatever clears the rig must also reset isBound.
 */
#include "engine/motion/StateMachine.h"

#include "engine/object/NamedCall.h"

#include <algorithm>
#include <cmath>

namespace engine {

void StateMachine::Use(const AssetRef<AnimatorController>& next)
{
    if (controller == next)
        return;
    rig.Clear();
    // Makes Enter skip its work on slots: the new layers have none until FindParts has run.
    isBound = false;
    controller = next;
    layers.clear();
    layers.resize(controller ? controller->layers.size() : 0);
    Restart();
}

void StateMachine::Rebind()
{
    rig.Clear();
    isBound = false;
    // These numbers belong to the slots that were just cleared. The lists in Layer::slots are
    // rebuilt by FindParts.
    for (Layer& layer : layers)
        layer.leaving.clear();
    Restart();
}

void StateMachine::Restart()
{
    // Keeps the order of the controller's parameters, so that one index fits both lists. Pointers
    // that Parameter returned before are no longer valid.
    parameters.clear();
    if (controller)
        for (const AnimatorParameter& parameter : controller->parameters)
            parameters.push_back(parameter.value);
    for (Layer& layer : layers)
        Enter(layer, 0, 0);
}

float* StateMachine::Parameter(std::string_view name)
{
    int index = controller ? controller->FindParameter(name) : -1;
    return index < 0 ? nullptr : &parameters[size_t(index)];
}

float StateMachine::SpeedOf(const AnimatorState& state) const
{
    // Without a factor, or if its name is unknown, only the state's own speed counts. A speed of 2
    // with a factor of 1.5 gives 3.
    int factor = state.speedBy.empty() ? -1 : controller->FindParameter(state.speedBy);
    float speed = state.speed * (factor < 0 ? 1 : parameters[size_t(factor)]);
    return std::isfinite(speed) ? speed : 0; // speeds are computed from tempos, which may be 0
}

// Needs a controller and a layer below LayerCount(). Switches without a blend. Events at the start
// time are left to the next Update.
bool StateMachine::Play(size_t layer, std::string_view state, double time)
{
    FindParts();
    const auto& states = controller->layers[layer].states;
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].name == state) {
            Enter(layers[layer], int(i), std::isfinite(time) ? time : 0);
            WritePose(); // now, because the caller may disable the animator right after this call
            return true;
        }
    return false;
}

void StateMachine::FindParts()
{
    for (size_t i = 0; i < layers.size() && !isBound; ++i) {
        layers[i].slots.clear();
        for (const AnimatorState& state : controller->layers[i].states) {
            // A state without a clip gets an empty list, too, so that the number of the state
            // remains the index. Within a list, the index is that of the track.
            auto& slots = layers[i].slots.emplace_back();
            if (state.clip)
                for (const AnimationTrack& track : state.clip->tracks)
                    slots.push_back(rig.Add(track.target));
        }
    }
    isBound = true;
    rig.FindParts(host.GetObject());
}

void StateMachine::Update(float seconds)
{
    if (!controller)
        return;
    FindParts();
    for (size_t i = 0; i < layers.size(); ++i)
        Advance(layers[i], controller->layers[i], seconds);
    WritePose();
    // Last, because the called methods may change the controller or the states, and no loop over
    // the layers is running any more.
    RaiseEvents();
}

void StateMachine::Advance(Layer& layer, const AnimatorLayer& data, float seconds)
{
    bool isBlending = layer.IsBlending();
    // During a blend the old state moves on, but only the new one raises events.
    MoveOn(layer.now, data.states[size_t(layer.now.state)], seconds, !isBlending);
    if (isBlending) {
        MoveOn(layer.next, data.states[size_t(layer.next.state)], seconds, true);
        layer.blended += seconds;
        if (layer.blended >= layer.blend) {
            layer.now = layer.next;
            layer.next = {};
        }
    }
    if (const AnimatorTransition* way = FindWay(layer, data)) {
        Enter(layer, int(way->to), 0, way->blend, way->ease);
        // Enter has set this to 0, which would show the old values for another frame. With a blend
        // of 0.2 s and a frame of 0.05 s, the first pose is at a quarter of the time.
        layer.blended = seconds; // so that the reaction to a touch is visible in this frame
    }
}

void StateMachine::MoveOn(Playing& playing, const AnimatorState& state, float seconds, bool raises)
{
    double before = playing.time;
    float length = state.clip ? state.clip->length : 0, step = seconds * SpeedOf(state);
    // Converts seconds to lengths: 0.1 s of a clip of 2 s adds 0.05. A clip without length is over
    // after one step forward.
    playing.time += length > 0 ? double(step) / length : step > 0 ? 1 : 0;
    if (playing.time < 0 && !(state.clip && state.clip->loop))
        playing.time = 0;
    // Moves the start back a little, because CollectEvents leaves out `from` itself, and an event
    // at the very start would be lost.
    if (raises && state.clip && !state.clip->events.empty())
        CollectEvents(state.clip, playing.isFresh ? before - 1e-9 : before, playing.time);
    playing.isFresh = false;
}

/// Returns the first transition that is possible now, and resets the triggers in its conditions.
const AnimatorTransition* StateMachine::FindWay(const Layer& layer, const AnimatorLayer& data)
{
    const Playing& shown = layer.Shown();
    bool isBlending = layer.IsBlending();
    // Transitions from any state come before those of the state itself. During a blend, the state
    // is the new one.
    for (auto* ways : {&data.transitions, &data.states[size_t(shown.state)].transitions})
        for (const AnimatorTransition& way : *ways) {
            if (!IsOpen(way, shown.time, isBlending))
                continue;
            for (const AnimatorCondition& condition : way.conditions)
                if (controller->parameters[condition.parameter].kind == AnimatorParameter::Kind::Trigger)
                    parameters[condition.parameter] = 0;
            return &way;
        }
    return nullptr;
}

/// Returns true if the transition is possible now. Only transitions with conditions can interrupt a blend.
bool StateMachine::IsOpen(const AnimatorTransition& way, double time, bool isBlending) const
{
    // Time keeps growing in loops, so `after` = 1 stays fulfilled once the first loop is over.
    if ((isBlending && way.conditions.empty()) || time < way.after)
        return false;
    return std::all_of(way.conditions.begin(), way.conditions.end(), [&](const AnimatorCondition& condition) {
        // An unknown parameter keeps the transition closed, which also keeps the index in FindWay
        // within range.
        return condition.parameter < parameters.size() && condition.Holds(parameters[condition.parameter]);
    });
}

void StateMachine::Enter(Layer& layer, int state, double time, float blend, Ease ease)
{
    if (isBound) {
        // Values that only the old state changes return to rest.
        const auto& old = layer.slots[size_t(layer.Shown().state)];
        const auto& next = layer.slots[size_t(state)];
        auto isIn = [](const std::vector<size_t>& list, size_t slot) {
            return std::find(list.begin(), list.end(), slot) != list.end();
        };
        // Adds to the list instead of replacing it, because an interrupted blend may have left
        // values there. If the old state changes 0 and 1 and the new one 1 and 2, then 0 remains.
        for (size_t slot : old)
            if (!isIn(layer.leaving, slot))
                layer.leaving.push_back(slot);
        std::erase_if(layer.leaving, [&](size_t slot) { return isIn(next, slot); });
        if (blend > 0) {
            // Indexed by slot, but filled only for the slots that Pose will blend. The values are
            // read from the figure, so a blend that interrupts another starts from what is
            // visible.
            layer.from.resize(rig.Size());
            for (size_t slot : next)
                layer.from[slot] = rig.Read(slot);
            for (size_t slot : layer.leaving)
                layer.from[slot] = rig.Read(slot);
        }
    }
    (isBound && blend > 0 ? layer.next : layer.now) = {state, time};
    // Also ends a blend that was still running.
    if (!isBound || !(blend > 0))
        layer.next = {};
    layer.blend = blend;
    layer.ease = ease;
    layer.blended = 0;
}

void StateMachine::WritePose()
{
    // In this order a later layer replaces the values of earlier ones. The figure changes only
    // once, in Write.
    for (size_t i = 0; i < layers.size(); ++i)
        Pose(layers[i], controller->layers[i]);
    rig.Write();
}

static double ClipTime(const AnimationClip& clip, double time)
{
    // At 2.25 lengths, a loop of 4 s is at 1 s, and any other clip at its end. A loop that runs
    // backwards to -0.25 is at 3 s.
    return clip.length * (clip.loop ? time - std::floor(time) : std::clamp(time, 0.0, 1.0));
}

static void Blend(AnimatedValue& value, const AnimatedValue& from, float part)
{
    // `value` is both the goal and the result. `part` can leave the range from 0 to 1 with some
    // eases, which then overshoot.
    for (size_t i = 0; i < value.numbers.size(); ++i)
        value.numbers[i] = Lerp(from.numbers[i], value.numbers[i], part);
}

/// Adds the values that this layer changes to the pose.
void StateMachine::Pose(Layer& layer, const AnimatorLayer& data)
{
    const Playing& shown = layer.Shown();
    bool isBlending = layer.IsBlending();
    float part = isBlending ? Eased(layer.ease, layer.blended / layer.blend) : 1;
    const AnimatorState& state = data.states[size_t(shown.state)];
    const auto& slots = layer.slots[size_t(shown.state)];
    // The clip of a state may be null, but then `slots` is empty and the loop ends before it is
    // used.
    for (size_t i = 0; i < slots.size() && i < state.clip->tracks.size(); ++i) {
        const AnimationTrack& track = state.clip->tracks[i];
        AnimatedValue value;
        value = track.At(float(ClipTime(*state.clip, shown.time)), value);
        if (track.target.fromRest)
            value = track.target.FromRest(value, rig.Rest(slots[i]));
        // Steps can't be mixed, so they change at the start of the blend.
        if (isBlending && !track.target.IsStep())
            Blend(value, layer.from[slots[i]], part);
        rig.SetPose(slots[i], value);
    }
    for (size_t slot : layer.leaving) {
        // This is what earlier layers have set in this frame, or else the value at rest. From 10
        // to a rest of 4, half of the way gives 7.
        AnimatedValue value = rig.Pose(slot);
        if (isBlending && !rig.IsStep(slot))
            Blend(value, layer.from[slot], part);
        rig.SetPose(slot, value);
    }
    // The final values are set now, so from the next frame on this layer leaves them alone.
    if (!isBlending)
        layer.leaving.clear();
}

/// Collects the events in (from, to], in lengths of the clip. If a long frame covers more than two loops, skips the
/// events of the earlier ones.
void StateMachine::CollectEvents(const AssetRef<AnimationClip>& clip, double from, double to)
{
    const double last = clip->loop ? std::floor(to) : 0;
    // Looks at the loop before, too, if a border was crossed. From 0.9 to 1.1, an event at 0.95 is
    // found with back = 1, and one at 0 with back = 0, as time 1.
    for (int back = clip->loop && std::floor(from) < last ? 1 : 0; back >= 0; --back)
        for (const AnimationEvent& event : clip->events) {
            double time = last - back + (clip->length > 0 ? event.time / clip->length : 0);
            if (from < time && time <= to)
                raised.push_back({clip, &event});
        }
}

void StateMachine::RaiseEvents()
{
    if (raised.empty())
        return;
    std::vector<Raised> now;
    // The called methods may cause new events, which must not change the list during the loop.
    now.swap(raised);
    for (const Raised& one : now)
        Raise(*one.event);
    now.clear();
    if (raised.empty())
        raised.swap(now); // reuses its memory
}

void StateMachine::Raise(const AnimationEvent& event)
{
    Object& object = host.GetObject();
    // Checked for each event, because an earlier one may have destroyed the object.
    if (!object.IsAlive())
        return;
    Argument argument = event.argument;
    // An object as argument is looked up by its path now, starting from the animated object.
    if (std::holds_alternative<Ref<Managed>>(argument))
        argument = Ref<Managed>(object.Find(event.object));
    CallByName(object, event.method, argument, event.isForeign);
}

} // namespace engine
