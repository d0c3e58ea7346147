/*
 * Keeps a number between two limits, shows it as text and on a bar, and can run a trigger that
 * belongs to a range. Changes go through SetCount, which limits, stores and shows the number.
 * Count then looks up the event itself, so SetCount alone triggers nothing.
 */
#include "game/play/stage/GameCounter.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/data/StoredKey.h"
#include "game/data/StoredValue.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(GameCounterEvent) { FIELDS(countMin, countMax, trigger) }

DESCRIBE(GameCounter)
{
    OPEN_CLASS()
    FIELDS(counterID, counterText, progressBar, minCount, maxCount, currentCount, prefixCounterText)
    FIELDS(afterFixCounterText, offsetCountDisplay, listEvents, isSaveCount, isCallEventOnStart)
    OPEN(Count, SetCount)
}

void GameCounter::OnStarted()
{
    // Must come before SetCount, which would otherwise take 0 as the upper limit.
    if (maxCount == 0)
        maxCount = 99999;
    if (progressBar)
        progressBar->SetFillAmount(0);
    if (isSaveCount)
        SetCount(StoredValue<float>(StoredKey("GameCounter_", counterID), currentCount));
    if (isCallEventOnStart)
        TriggerFor(currentCount);
}

void GameCounter::Count(float step)
{
    const float count = currentCount + step;
    SetCount(count);
    // At 4 of 4, another step of 1 leaves currentCount at 4 but looks for 5, so an event for
    // exactly 4 doesn't run again.
    TriggerFor(count);
}

void GameCounter::SetCount(float value)
{
    currentCount = value < minCount ? minCount : std::min(value, maxCount);
    if (isSaveCount)
        StoredValue<float>(StoredKey("GameCounter_", counterID), 0.0f) = currentCount;
    ShowCount();
}

void GameCounter::ShowCount()
{
    if (counterText)
        counterText->SetText(prefixCounterText + Text(currentCount + offsetCountDisplay) + afterFixCounterText);
    if (!progressBar)
        return;
    // Equal limits would divide by zero, so the bar is hidden instead.
    if (minCount < maxCount)
        progressBar->SetFillAmount(std::clamp((currentCount - minCount) / (maxCount - minCount), 0.0f, 1.0f));
    else
        progressBar->GetObject().SetActive(false);
}

void GameCounter::TriggerFor(float count)
{
    auto found = std::ranges::find_if(listEvents, [count](const GameCounterEvent& event) {
        return event.countMin <= count && count <= event.countMax;
    });
    if (found != listEvents.end() && found->trigger)
        found->trigger->Trigger();
}

} // namespace rvx
