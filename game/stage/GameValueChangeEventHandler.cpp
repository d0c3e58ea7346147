/*
 * Maps a value to the first matching range and raises that range's event. The base class raises it
 * on each report, while the accuracy and health handlers go through ChangeRange and raise it on a
 * change of range. They take their starting value from the running play without raising an event,
 * so the first report is compared with the range at the start.
 */
#include "game/stage/GameValueChangeEventHandler.h"

#include "engine/object/Describe.h"
#include "game/stage/IRunningPlay.h"

#include <algorithm>

namespace rvx {

DESCRIBE(GameValueChangeEventData) { FIELDS(min, max, trigger) }

DESCRIBE(GameValueChangeEventHandler)
{
    FIELDS(listEvents)
    RUNTIME(currentValue)
    OPEN_CLASS()
}

DESCRIBE(GameAccuracyHandler)
{
    BASES(GameValueChangeEventHandler)
    OPEN_CLASS()
}

DESCRIBE(GameHealthChangeEventHandler)
{
    BASES(GameValueChangeEventHandler)
    OPEN_CLASS()
}

void GameValueChangeEventHandler::OnGameValueChange(float value)
{
    currentValue = value;
    TriggerEvent();
}

void GameValueChangeEventHandler::TriggerEvent()
{
    if (GameValueChangeEventData* range = FindRange())
        range->trigger();
}

GameValueChangeEventData* GameValueChangeEventHandler::FindRange()
{
    auto holds = [this](const GameValueChangeEventData& range) {
        // With ranges 0 to 50 and 50 to 100, a value of 50 belongs to the second and 100 to
        // neither.
        return range.min <= currentValue && currentValue < range.max;
    };
    auto found = std::find_if(listEvents.begin(), listEvents.end(), holds);
    return found == listEvents.end() ? nullptr : &*found;
}

void GameValueChangeEventHandler::ChangeRange(float value)
{
    // Ranges are compared by address, so listEvents must not change before the second search. Null
    // stands for no range: leaving all ranges raises nothing, and coming back raises the event
    // again.
    GameValueChangeEventData* before = FindRange();
    currentValue = value;
    if (FindRange() != before)
        TriggerEvent();
}

void GameAccuracyHandler::OnStarted()
{
    if (IRunningPlay* play = IRunningPlay::Get())
        currentValue = play->Accuracy();
}

void GameHealthChangeEventHandler::OnStarted()
{
    if (IRunningPlay* play = IRunningPlay::Get())
        currentValue = play->HealthShare();
}

} // namespace rvx
