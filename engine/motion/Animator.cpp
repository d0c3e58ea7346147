/*
 * Advances the animation of figures in each frame. An Animated component joins Turns when it is
 * enabled; Turns calls Update in the Animators phase, and Update moves the state machine on if
 * Prepare finds something to play. Animator gives the machine its own controller, while ClipPlayer
 * builds one with a single state around its clip, so both run on the same StateMachine. Prepare
 * must come before states or parameters are used, so that the machine has the present controller.
 */
#include "engine/motion/Animator.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

#include <algorithm>

namespace engine {

DESCRIBE(Animated) { FIELDS(speed, rest) }

DESCRIBE(Animator)
{
    OPEN_CLASS()
    BASES(Animated)
    FIELDS(controller)
    OPEN(SetTrigger, ResetTrigger, Play, Rebind)
}

DESCRIBE(ClipPlayer)
{
    OPEN_CLASS()
    BASES(Animated)
    FIELDS(clip, playAtOnce)
    OPEN(Play, Stop)
}

namespace {

/// Updates all active animators, in the order in which they became active.
class Turns {
public:
    static Turns& Get()
    {
        static Turns turns;
        return turns;
    }
    // A component that was switched off and on again within a frame is still in the list, because
    // Run removes only at its end. Without the search, it would be updated twice.
    void Add(Ref<Animated> one)
    {
        if (std::find(running.begin(), running.end(), one) == running.end())
            running.push_back(one);
    }

private:
    Turns()
    {
        World::Get().On(Phase::Animators, [this] { Run(); });
    }
    // An animator that is added during the loop still gets its turn in this frame. `one` is a
    // copy, because Add may move the list in memory.
    void Run()
    {
        // By index, because events may activate other animators.
        for (size_t i = 0; i < running.size(); ++i)
            if (Ref<Animated> one = running[i]; one && one->IsRunning())
                Guard(*one, "Update", [&] { one->Update(Time::Delta() * one->speed); });
        // Removal waits until the loop has ended, so that no index shifts and no component misses
        // its turn.
        std::erase_if(running, [](const Ref<Animated>& one) { return !one || !one->IsRunning(); });
    }

    std::vector<Ref<Animated>> running;
};

} // namespace

void Animated::OnEnabled() { Turns::Get().Add(this); }

void Animated::OnDisabled()
{
    // If the figure was hidden, it starts from the beginning when it is shown again. If only its animator was disabled,
    // it keeps its pose.
    if (!GetObject().IsActiveInTree())
        machine.Restart();
}

void Animated::Update(float seconds)
{
    if (Prepare())
        machine.Update(seconds);
}

bool Animator::HasParameter(std::string_view name) const { return controller && controller->FindParameter(name) >= 0; }

void Animator::SetParameter(std::string_view name, float value)
{
    // The controller may have been replaced since the last frame, so the machine gets it before
    // the name is looked up.
    Prepare();
    if (float* parameter = machine.Parameter(name))
        *parameter = value;
}

// Triggers, flags and numbers share one float for each parameter: 1 is set and 0 is not.
void Animator::SetTrigger(const std::string& name) { SetParameter(name, 1); }
void Animator::ResetTrigger(const std::string& name) { SetParameter(name, 0); }
void Animator::SetFlag(std::string_view name, bool value) { SetParameter(name, value); }
void Animator::SetNumber(std::string_view name, float value) { SetParameter(name, value); }

bool Animator::Play(const std::string& state)
{
    Prepare();
    for (size_t layer = 0; layer < machine.LayerCount(); ++layer)
        if (machine.StateOf(layer, machine.Shown(layer).state).name == state || machine.Play(layer, state, 0))
            return true;
    return false;
}

void Animator::PlayAt(std::string_view state, int layer, float time)
{
    Prepare();
    if (layer >= 0 && size_t(layer) < machine.LayerCount())
        machine.Play(size_t(layer), state, time);
}

Animator::State Animator::CurrentState(int layer)
{
    Prepare();
    if (layer < 0 || size_t(layer) >= machine.LayerCount())
        return {};
    const StateMachine::Playing& now = machine.Current(size_t(layer));
    const AnimatorState& state = machine.StateOf(size_t(layer), now.state);
    return {state.name, float(now.time), machine.SpeedOf(state)};
}

void Animator::Rebind()
{
    Prepare();
    machine.Rebind();
}

void ClipPlayer::OnEnabled()
{
    Animated::OnEnabled();
    if (playAtOnce)
        Play();
}

bool ClipPlayer::Prepare()
{
    if (!clip)
        return false;
    // A new controller is made only if the clip was replaced. Its one state bears the name of the
    // clip, by which Play and Finish start it.
    if (!controller || controller->layers[0].states[0].clip != clip) {
        controller = std::make_shared<AnimatorController>();
        controller->layers.push_back({"", {{clip->name, clip}}, {}});
    }
    machine.Use(controller);
    // Time counts in lengths of the clip, so 1 is the end. Since Update calls this before it moves
    // the machine, the frame that reaches the end is still played, and the next one stops.
    if (isPlaying && !clip->loop && machine.Current(0).time >= 1)
        isPlaying = false; // the last pose stays, but other code may change it
    return isPlaying;
}

void ClipPlayer::Play()
{
    isPlaying = false; // the clip may still be at the end of its last run
    // Called only to give the machine the controller of the clip. It returns false here, as
    // isPlaying is false.
    Prepare();
    isPlaying = clip != nullptr;
    if (isPlaying)
        machine.Play(0, clip->name, 0);
}

void ClipPlayer::Stop() { isPlaying = false; }

void ClipPlayer::Finish()
{
    Play();
    // Time 1 is the end of the clip, so the next Prepare stops a clip that doesn't loop.
    if (isPlaying)
        machine.Play(0, clip->name, 1);
}

} // namespace engine
