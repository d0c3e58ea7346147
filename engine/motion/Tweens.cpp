#include "engine/motion/Tweens.h"

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

#include <algorithm>

namespace engine {

namespace {

/// Limits the loops in a frame, so that a tween of nearly no length doesn't block it.
constexpr int64_t MostCyclesInFrame = 100;

void Raise(const TweenRecord& tween, const Callback& callback)
{
    if (!callback)
        return;
    try {
        callback();
    } catch (...) {
        ReportListenerError(tween.target.Get());
    }
}

bool IsKept(const Managed* target)
{
    const Object* object = ObjectOf(target);
    return object && object->IsKept();
}

/// Returns false if the target is destroyed, or if the scene has changed and the target isn't kept.
bool MayLive(TweenRecord& tween)
{
    if (!tween.HasTarget())
        return false;
    int scene = World::Get().SceneNumber();
    if (tween.scene != scene && !IsKept(tween.target.Get()))
        return false;
    tween.scene = scene;
    return true;
}

} // namespace

Tweens& Tweens::Get()
{
    static Tweens tweens;
    return tweens;
}

Tweens::Tweens()
{
    World::Get().On(Phase::Tweens, [this] { RunFrame(); });
}

uint32_t Tweens::Create(const TweenOwner& owner, float seconds)
{
    if (free.empty()) {
        free.push_back(uint32_t(records.size()));
        records.emplace_back();
    }
    uint32_t slot = free.back();
    free.pop_back();
    running.push_back(slot);

    TweenRecord& tween = records[slot];
    tween.bound = !owner.isScene;
    tween.target = owner.target;
    tween.length = seconds > 0 ? seconds : 0;
    tween.scene = World::Get().SceneNumber();
    tween.bornInFrame = Time::FrameCount();
    return slot;
}

void Tweens::Free(uint32_t slot)
{
    TweenRecord& tween = records[slot];
    for (const TweenRecord::Step& step : tween.steps)
        Free(step.slot);
    std::vector<TweenRecord::Step> steps = std::move(tween.steps);
    steps.clear();
    uint32_t generation = tween.generation + 1;
    std::destroy_at(&tween);
    std::construct_at(&tween);
    tween.generation = generation;
    tween.steps = std::move(steps); // reuses their memory
    free.push_back(slot);
}

void Tweens::RunFrame()
{
    // Callbacks may create more tweens, which first run in the next frame.
    for (size_t i = 0, count = running.size(); i < count; ++i)
        if (TweenRecord& tween = records[running[i]]; !tween.ended && !tween.isStep)
            Update(tween);
    Sweep();
}

void Tweens::Sweep()
{
    ended.clear();
    std::erase_if(running, [this](uint32_t slot) {
        const TweenRecord& tween = records[slot];
        if (tween.ended && !tween.isStep)
            ended.push_back(slot);
        return tween.ended || tween.isStep;
    });
    for (uint32_t slot : ended)
        Free(slot);
}

void Tweens::Update(TweenRecord& tween)
{
    if (!MayLive(tween)) {
        tween.ended = true;
        return;
    }
    bool isNew = tween.bornInFrame == Time::FrameCount();
    if (isNew && tween.isSequence && tween.steps.empty())
        return; // steps may still be added in the next frame
    float delta = isNew ? 0 : tween.unscaled ? Time::UnscaledDelta() : Time::Delta();
    if (delta == 0 && tween.begun && !tween.isMotionDone)
        return;
    tween.elapsed += delta;
    if (tween.elapsed >= tween.delay && Seek(tween, tween.elapsed - tween.delay))
        Complete(tween);
}

/// Runs the tween up to this time, which counts from the end of its delay. Returns true if the tween is over.
bool Tweens::Seek(TweenRecord& tween, double time)
{
    double length = tween.Length();
    bool over = !tween.IsEndless() && time >= length * tween.cycles;
    int64_t current = tween.cycle + 1; // an endless loop without length runs once in each frame
    if (length > 0)
        current = int64_t(std::min(time / length, 1e18));
    if (!tween.IsEndless())
        current = std::min<int64_t>(current, tween.cycles - 1);
    if (int64_t left = current - tween.cycle - MostCyclesInFrame; left > 0)
        tween.cycle += left;

    while (tween.cycle < current) {
        Place(tween, length);
        Raise(tween, tween.callbacks.cycle);
        if (tween.ended)
            return false;
        Rewind(tween);
        ++tween.cycle;
    }
    if (over || length > 0)
        Place(tween, over ? length : std::min(time - double(tween.cycle) * length, length));
    if (!tween.ended)
        Raise(tween, tween.callbacks.update);
    if (!tween.ended && over)
        Raise(tween, tween.callbacks.cycle);
    return over && !tween.ended;
}

/// Sets the values to those at a time within the current loop.
void Tweens::Place(TweenRecord& tween, double time)
{
    if (tween.isSequence)
        return PlaceSteps(tween, time);
    float progress = tween.length > 0 ? Clamp01(float(time / tween.length)) : 1;
    Move(tween, tween.backAndForth && tween.cycle % 2 ? 1 - progress : progress);
}

void Tweens::Move(TweenRecord& tween, float progress)
{
    if (!tween.motion || tween.isMotionDone)
        return;
    try {
        if (!std::exchange(tween.begun, true))
            tween.motion->Begin();
        tween.motion->At(Eased(tween.ease, progress));
    } catch (...) {
        ReportListenerError(tween.target.Get());
        tween.isMotionDone = true; // does nothing more after an error, but its callbacks still come
    }
}

void Tweens::PlaceSteps(TweenRecord& sequence, double time)
{
    // By index, because a step's callback may add more steps.
    for (size_t i = 0; i < sequence.steps.size() && !sequence.ended; ++i) {
        TweenRecord::Step step = sequence.steps[i];
        if (step.at > time)
            break;
        TweenRecord& tween = records[step.slot];
        double own = time - step.at - tween.delay;
        if (step.passed || own < 0)
            continue;
        if (tween.ended || !tween.HasTarget())
            sequence.steps[i].passed = true;
        else if (Seek(tween, own)) {
            sequence.steps[i].passed = true;
            Raise(tween, tween.callbacks.complete);
        }
    }
    sequence.begun = true;
}

/// Goes back to the start, beginning with the last step, so that each value ends where its first step found it.
void Tweens::Rewind(TweenRecord& sequence)
{
    for (size_t i = sequence.steps.size(); i-- > 0;) {
        TweenRecord& tween = records[sequence.steps[i].slot];
        sequence.steps[i].passed = false;
        tween.cycle = 0;
        if (tween.isSequence)
            Rewind(tween);
        else if (tween.begun && tween.HasTarget())
            Move(tween, 0);
    }
}

void Tweens::Complete(TweenRecord& tween)
{
    tween.ended = true; // first, because the callback may start a new tween with the same id
    Raise(tween, tween.callbacks.complete);
}

void Tweens::Kill(TweenRecord& tween, bool complete)
{
    if (tween.ended)
        return;
    if (complete && !tween.IsEndless() && !tween.isStep && MayLive(tween) && Seek(tween, tween.Length() * tween.cycles))
        Complete(tween);
    tween.ended = true;
}

static bool Matches(const TweenRecord& tween, TweenId id)
{
    return !tween.ended && !tween.isStep && (tween.id == id || TweenId(tween.target) == id);
}

void Tweens::KillAll(TweenId id, bool complete)
{
    if (!id)
        return;
    // Doesn't end the tweens that callbacks start with the same id.
    for (size_t i = 0, count = running.size(); i < count; ++i)
        if (TweenRecord& tween = records[running[i]]; Matches(tween, id))
            Kill(tween, complete);
}

bool Tweens::HasAny(TweenId id) const
{
    return id && std::any_of(running.begin(), running.end(),
                             [&](uint32_t slot) { return Matches(records[slot], id) && records[slot].HasTarget(); });
}

void Tweens::ApplyAtOnce(TweenRecord& tween)
{
    if (tween.ended || tween.isStep || tween.isSequence || tween.begun || tween.length > 0 || tween.delay > 0 ||
        !tween.motion || !tween.HasTarget())
        return;
    Move(tween, 1);
    tween.isMotionDone = true;
}

} // namespace engine
