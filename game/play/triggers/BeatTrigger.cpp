/*
 * Compares the song's beat, step and section with the numbers seen last, and calls the lists whose
 * period and offset fit a new number. Enabled triggers register with the manager, which hands them
 * the numbers of the music clock while a play has one. Each trigger keeps its own last numbers.
 */
#include "game/play/triggers/BeatTrigger.h"

#include "engine/object/Describe.h"
#include "game/core/FrameOrder.h"
#include "game/data/DebugLog.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"

namespace rvx {

DESCRIBE(BeatTrigger)
{
    OPEN_CLASS()
    FIELDS(numLoop, numLoopOffset, OnLoopTrigger, numSection, numSectionOffset, OnSectionTrigger)
    FIELDS(numBeat, numBeatOffset, OnBeatTrigger, numStep, numStepOffset, OnStepTrigger)
}

DESCRIBE(BeatTriggerManager) { ORDER(FrameOrder::Beats) }

void BeatTrigger::OnEnabled()
{
    if (BeatTriggerManager::instance)
        BeatTriggerManager::instance->AddObject(this);
}

void BeatTrigger::OnDisabled()
{
    if (BeatTriggerManager::instance)
        BeatTriggerManager::instance->RemoveObject(this);
}

// With period 4 and offset 1, the indices 1, 5 and 9 match. Period 0 compares the index itself, so
// offset 8 matches only index 8. An index that was jumped over between two calls isn't made up
// for.
void BeatTrigger::Check(const char* what, int index, int last, int period, int offset, const TriggerList& list) const
{
    // -1 is handled separately, because the lowest int can't be divided by it.
    int remainder = period == 0 ? index : period == -1 ? 0 : index % period;
    // The last numbers begin at 0, so index 0 isn't new at the start.
    if (index == last || remainder != offset)
        return;
    TriggerAll(list);
    if (!list.empty())
        DebugLog::Log("Trigger {} {} gameobject: {}", what, index, Name());
}

void BeatTrigger::CheckAndTrigger(int beat, int step, int section, int loop)
{
    Check("beat", beat, currentBeatIndex, numBeat, numBeatOffset, OnBeatTrigger);
    Check("step", step, currentStepIndex, numStep, numStepOffset, OnStepTrigger);
    Check("section", section, currentSectionIndex, numSection, numSectionOffset, OnSectionTrigger);
    Check("loop", loop, currentLoopIndex, numLoop, numLoopOffset, OnLoopTrigger);
    // Must stay last, because the checks above compare with the old numbers.
    UpdateCurrent(beat, step, section, loop);
}

void BeatTrigger::UpdateCurrent(int beat, int step, int section, int loop)
{
    currentBeatIndex = beat;
    currentStepIndex = step;
    currentSectionIndex = section;
    currentLoopIndex = loop;
}

void BeatTriggerManager::OnFrame()
{
    if (!GameController::THIS || !GameController::THIS->musicController)
        return;
    const BPMTick& clock = *GameController::THIS->musicController;
    ForEachObject([&](BeatTrigger& trigger) {
        trigger.CheckAndTrigger(clock.currentBeat, clock.currentStep, clock.currentSection, 0);
    });
}

} // namespace rvx
