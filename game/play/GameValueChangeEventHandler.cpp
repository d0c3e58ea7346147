/*
 * Keeps a current value and fires the event of the range that holds it. OnGameValueChange() can
 * fire on every report, ChangeRange() only when the value moves to another range. The subclasses
 * take their first value from the running play.
 */
#include "game/play/GameValueChangeEventHandler.h"

#include "engine/object/Describe.h"
#include "game/core/GameStatic.h"
#include "game/play/GameController.h"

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
    // Where ranges overlap, the first in the list wins.
    auto found = std::find_if(listEvents.begin(), listEvents.end(), holds);
    return found == listEvents.end() ? nullptr : &*found;
}

void GameValueChangeEventHandler::ChangeRange(float value)
{
    GameValueChangeEventData* before = FindRange();
    currentValue = value;
    // Moving out of all ranges gets here too, but then TriggerEvent() finds nothing to fire.
    if (FindRange() != before)
        TriggerEvent();
}

static GameController* Play() { return GameStatic::ins ? GameStatic::ins->gameController.Get() : nullptr; }

void GameAccuracyHandler::OnStarted()
{
    // Sets the starting value without firing an event.
    if (GameController* play = Play())
        currentValue = play->GetAccuracy();
}

void GameHealthChangeEventHandler::OnStarted()
{
    if (GameController* play = Play())
        currentValue = play->HealthShare();
}

} // namespace rvx
