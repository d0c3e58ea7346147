/*
 * Calls a list of triggers once a clock has passed their time. An enabled trigger registers with
 * the song's manager and, if it names one, with the manager of the scene time; both call
 * CheckAndTrigger in their frames. They share the flag isTriggered, so the clock that gets there
 * first uses the trigger up: with time 10, a scene clock at 10.1 fires it even if the song is at
 * 7.
 */
#include "game/play/triggers/TimeMusicTrigger.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "game/core/FrameOrder.h"
#include "game/data/DebugLog.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"
#include "game/play/triggers/RandomTriggers.h"

namespace rvx {

using namespace engine;

DESCRIBE(TimeMusicTrigger)
{
    OPEN_CLASS()
    FIELDS(timeTrigger, listTrigger, numTriggerRandom, timeLevelLoadTriggerManager)
}

DESCRIBE(TimeMusicTriggerManager) { ORDER(FrameOrder::Beats) }

DESCRIBE(TimeLevelLoadTriggerManager)
{
    OPEN_CLASS()
    ORDER(FrameOrder::Beats)
}

void TimeMusicTrigger::OnEnabled()
{
    if (TimeMusicTriggerManager::instance)
        TimeMusicTriggerManager::instance->AddObject(this);
    if (timeLevelLoadTriggerManager)
        timeLevelLoadTriggerManager->AddObject(this);
}

// Removes it from the manager that the field names now, so the field must not change while the
// trigger is enabled.
void TimeMusicTrigger::OnDisabled()
{
    if (TimeMusicTriggerManager::instance)
        TimeMusicTriggerManager::instance->RemoveObject(this);
    if (timeLevelLoadTriggerManager)
        timeLevelLoadTriggerManager->RemoveObject(this);
}

// The time must be exceeded, not just reached. A trigger that is enabled late is called at the
// next check, unless SkipAll has marked it.
void TimeMusicTrigger::CheckAndTrigger(float time)
{
    if (!(time > timeTrigger) || isTriggered)
        return;
    // Set before the calls, so that a check made from within them can't trigger it again.
    isTriggered = true;
    if (numTriggerRandom >= 1)
        return TriggerAll(TakeRandom(listTrigger, numTriggerRandom));
    DebugLog::Log("TimeMusicTrigger Trigger :  - time : {} name : {}", timeTrigger, Name());
    TriggerAll(listTrigger);
}

void TimeMusicTrigger::DebugCheckAndTrigger(float time)
{
    CheckAndTrigger(time);
    // Comes after the check: going back from 12 to 5 re-arms a trigger at 10, which is called
    // again once 10 is passed.
    if (time < timeTrigger)
        isTriggered = false;
}

void TimeMusicTrigger::SkipAll(float time) { isTriggered = isTriggered || time > timeTrigger; }

void TimeMusicTriggerManager::OnFrame()
{
    if (objects.empty() || !GameController::THIS || !GameController::THIS->musicController)
        return;
    const float time = GameController::THIS->musicController->GetCurrentTimePlay();
    ForEachObject([time](TimeMusicTrigger& trigger) { trigger.CheckAndTrigger(time); });
}

void TimeLevelLoadTriggerManager::OnCreated()
{
    if (instance)
        Destroy(this);
    else
        instance = this;
}

void TimeLevelLoadTriggerManager::OnFrame()
{
    const float time = float(Time::SceneNow());
    ForEachObject([time](TimeMusicTrigger& trigger) { trigger.CheckAndTrigger(time); });
}

} // namespace rvx
