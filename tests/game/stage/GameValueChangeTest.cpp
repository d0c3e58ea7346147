/*
 * Feeds accuracies to a handler and counts the events of two neighbouring ranges.
 */
#include "game/stage/GameValueChangeEventHandler.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;
using namespace ::test;

TEST(GameValueChange, EventsComeWhenAnotherRangeIsEntered)
{
    auto handler = CreateObject("Handler")->Add<GameAccuracyHandler>();
    handler->currentValue = 100;
    handler->listEvents.resize(2);
    int low = 0, high = 0;
    handler->listEvents[0].max = 50;
    handler->listEvents[0].trigger.Add([&low] { ++low; });
    handler->listEvents[1].min = 50;
    handler->listEvents[1].max = 101;
    handler->listEvents[1].trigger.Add([&high] { ++high; });
    // Starting from 100, 75 stays in the upper range, 49.5 enters the lower, 60 returns. The final
    // 50 is still upper, since min belongs to a range and max does not.
    for (float accuracy : {75.0f, 49.5f, 40.0f, 60.0f, 50.0f})
        handler->OnGameValueChange(accuracy);
    EXPECT_EQ(low, 1);
    EXPECT_EQ(high, 1);
    DestroyNow(&handler->GetObject());
}
