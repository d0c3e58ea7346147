/*
 * Turns moments in an object's life, matching settings, named events and touching boxes into the
 * calls that a scene lists. Apart from those for disabling and destruction, the calls of a
 * LogicTrigger go through Invoke, which makes them at once or leaves them to a routine. Named
 * events go through the manager, where enabled EventTriggers are registered, and an answer may
 * send another event before the first send returns.
 */
#include "game/play/triggers/LogicTrigger.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/data/LevelState.h"
#include "game/data/SettingController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LogicTrigger)
{
    OPEN_CLASS()
    BASES(DoTrigger)
    FIELDS(OnTrigger, OnStart, OnEnableEvent, OnDisableEvent, OnDestroyEvent, delayTime_5_3)
    OPEN(Trigger)
}

DESCRIBE(DifficultyTrigger)
{
    OPEN_CLASS()
    BASES(LogicTrigger)
    FIELDS(difficultyLevels)
}

DESCRIBE(QualityTrigger)
{
    OPEN_CLASS()
    BASES(LogicTrigger)
    FIELDS(qualityLevels)
}

DESCRIBE(EventTrigger)
{
    OPEN_CLASS()
    BASES(LogicTrigger)
    FIELDS(eventName)
    OPEN(CheckAndTrigger, SendEvent)
}

DESCRIBE(EventTriggerManager)
{
    OPEN_CLASS()
    OPEN(SendEvent)
}

DESCRIBE(ColliderDetector)
{
    OPEN_CLASS()
    BASES(IContactListener)
    FIELDS(triggers, triggersExit, myID, otherIDs)
    OPEN(FireEnterTriggers, FireExitTriggers)
}

// `calls` is a member pointer that only names the event, so the routine can look it up through a
// Ref that is tested after the wait.
void LogicTrigger::Invoke(Calls calls)
{
    if (delayTime_5_3 > 0)
        Start(this, DelayedInvoke(this, calls));
    else
        (this->*calls)();
}

Routine LogicTrigger::DelayedInvoke(Ref<LogicTrigger> trigger, Calls calls)
{
    co_await Seconds(trigger->delayTime_5_3);
    if (trigger) // it may have been removed from its object
        ((*trigger).*calls)();
}

// Replaces the inherited OnStarted, so a match makes the calls of OnTrigger, not those of OnStart.
void DifficultyTrigger::OnStarted()
{
    if (ILevelState::current && std::ranges::count(difficultyLevels, ILevelState::current->GetDifficulty()))
        Trigger();
}

void QualityTrigger::OnStarted()
{
    if (std::ranges::count(qualityLevels, QualityLevel(int(SettingController::Quality))))
        Trigger();
}

void EventTrigger::CheckAndTrigger(std::string_view sent)
{
    if (sent == eventName)
        Trigger();
}

void EventTrigger::SendEvent(std::string sent)
{
    if (EventTriggerManager::instance)
        EventTriggerManager::instance->SendEvent(std::move(sent));
}

void EventTrigger::OnEnabled()
{
    if (EventTriggerManager::instance)
        EventTriggerManager::instance->AddObject(this);
}

void EventTrigger::OnDisabled()
{
    if (EventTriggerManager::instance)
        EventTriggerManager::instance->RemoveObject(this);
}

void EventTriggerManager::SendEvent(std::string eventName)
{
    constexpr int Deepest = 32;
    if (Depth() == 0)
        isCircle = false;
    // Without this, each level would go on with its remaining triggers while the calls return: two
    // triggers that both resend their event would cause about 2^32 sends over 32 levels. The next
    // send at depth 0 lifts the flag.
    if (isCircle)
        return;
    if (Depth() == Deepest) {
        isCircle = true;
        return LogError("Events send each other in a circle: {}", eventName);
    }
    ForEachObject([&](EventTrigger& trigger) { trigger.CheckAndTrigger(eventName); });
}

// A box without a detector is ignored. The ids are compared again when the boxes part, so a change
// made while they touch counts.
bool ColliderDetector::Accepts(const BoxCollider2D& other) const
{
    Ref<ColliderDetector> detector = other.Get<ColliderDetector>();
    return detector && std::ranges::count(otherIDs, detector->myID);
}

void ColliderDetector::OnContactStarted(BoxCollider2D& other)
{
    if (Accepts(other))
        FireEnterTriggers();
}

void ColliderDetector::OnContactEnded(BoxCollider2D& other)
{
    if (Accepts(other))
        FireExitTriggers();
}

} // namespace rvx
