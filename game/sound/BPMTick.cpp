/*
 * Counts game time in beats and tells the registered listeners about them. OnFrame adds the
 * frame's time, compares the sum with the start of the next beat, fires at most one tick, and then
 * derives step, beat and section from GetCurrentTimePlay. The ticks depend on elapsedTime alone,
 * so overriding GetCurrentTimePlay by itself moves the position but not the ticks.
 */
#include "game/sound/BPMTick.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/core/FrameOrder.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(BPMTick)
{
    FIELDS(bpm, listTick)
    RUNTIME(timePerBeat, beatIndex, elapsedTime, currentBeat, currentStep, currentSection)
    ORDER(FrameOrder::MusicClock)
}

void BPMTick::Add(Ref<Object> listener)
{
    if (listener && listener->Get<ITickable>() && std::ranges::find(listTick, listener) == listTick.end())
        listTick.push_back(listener);
}

void BPMTick::AddRange(const std::vector<Ref<Object>>& listeners)
{
    for (const Ref<Object>& listener : listeners)
        Add(listener);
}

void BPMTick::Remove(Ref<Object> listener)
{
    auto found = std::ranges::find(listTick, listener);
    if (listener && found != listTick.end())
        listTick.erase(found);
}

void BPMTick::OnStarted() { timePerBeat = 60 / float(bpm); }

void BPMTick::OnFrame()
{
    // Computed again in each frame, so that a changed bpm takes effect at once. With a bpm of 0
    // the beat is infinitely long and no tick comes.
    timePerBeat = 60 / float(bpm);
    elapsedTime += Time::Delta();
    if (elapsedTime > double(timePerBeat) * beatIndex) {
        // A long frame gives one tick, not several: at 120 bpm, 1.7 s are 3.4 beats, so the next
        // beat is number 4, at 2 s.
        beatIndex = ToInt(elapsedTime / timePerBeat) + 1;
        FireTick(bpm);
    }
    UpdateStepAndBeat();
}

void BPMTick::FireTick(int tempo)
{
    // Listeners may be added and removed during the loop.
    for (size_t i = 0; i < listTick.size(); ++i) {
        Ref<Object> object = listTick[i];
        if (!object || !object->IsActiveInTree())
            continue;
        if (Ref<ITickable> listener = object->Get<ITickable>())
            Guard(*this, "Tick", [&] { listener->Tick(tempo); });
    }
}

void BPMTick::UpdateStepAndBeat()
{
    // At 120 bpm, 2 s give step 16, beat 4 and section 1.
    currentStep = GetStepAtTime(GetCurrentTimePlay());
    currentBeat = currentStep / 4;
    currentSection = currentBeat / 4;
}

int BPMTick::GetStepAtTime(float time) { return ToInt(float(bpm) * time / SecondsInQuarter); }

} // namespace rvx
