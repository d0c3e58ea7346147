/*
 * Checks work that runs later than it is asked for: delayed actions on a host component, routines
 * that get a host object of their own, and functions that other threads hand to the main thread.
 * Nothing happens until Frames moves the world on, so the tests look at the state both before and
 * after a number of frames. Time scale and scene changes are part of the checks, because they
 * decide whether waiting work goes on.
 */
#include "game/core/RoutineHosts.h"

#include "engine/object/Time.h"
#include "game/core/DelayedAction.h"
#include "game/core/MainThreadDispatcher.h"
#include "tests/engine/scene/Parts.h"

#include <thread>

using namespace engine;
using namespace test;
using namespace rvx;

namespace {

class DelayedActions : public WorldTest {};
class RoutineHosts : public WorldTest {};
class MainThread : public WorldTest {};

// Adds one to the count after the given number of frames. The routine keeps only the pointer, so
// the counter must live until the routine has ended.
Routine WaitAndCount(int frames, int* count)
{
    for (int i = 0; i < frames; i++)
        co_await NextFrame();
    ++*count;
}

Routine Fail()
{
    // Waiting first makes the failure happen in a later frame, when the routine already has its
    // host.
    co_await NextFrame();
    throw std::runtime_error("on purpose");
}

} // namespace

TEST_F(DelayedActions, FollowTheTimeScaleAndNeverRunAtOnce)
{
    struct Case {
        float delay, scale;
        int silentFrames; ///< frames of 0.1 s without a call
    };
    // At scale 0.5 a frame of 0.1 s counts as 0.05 s, so a delay of 1 s needs 20 frames and the
    // first 19 must be silent. Delays of zero or less still wait for a frame.
    for (Case c : {Case{0, 1, 0}, Case{-1, 1, 0}, Case{1, 1, 9}, Case{1, 0.5f, 19}}) {
        int calls = 0;
        Ref<Probe> host = CreateObject("host")->Add<Probe>();
        Frames();
        Time::SetScale(c.scale);
        Start(host, DelayedAction::Run(c.delay, [&] { calls++; }));
        EXPECT_EQ(calls, 0);
        Frames(c.silentFrames, 0.1);
        EXPECT_EQ(calls, 0) << c.delay << " s at time scale " << c.scale;
        // Two frames leave room for rounding in the summed time. Exactly one call also shows that
        // the action doesn't repeat.
        Frames(2, 0.1);
        EXPECT_EQ(calls, 1) << c.delay << " s at time scale " << c.scale;
        // The scale isn't tied to the host, so it would otherwise last beyond this test.
        Time::SetScale(1);
    }
}

TEST_F(DelayedActions, EndWithTheirHostAndBearNoAction)
{
    int calls = 0;
    Ref<Probe> host = CreateObject("host")->Add<Probe>();
    Start(host, DelayedAction::Run(1, [&] { calls++; }));
    RoutineRef empty = Start(host, DelayedAction::Run(0, {}));
    Frames(2, 0.1);
    EXPECT_TRUE(empty->IsDone());
    EXPECT_FALSE(empty->HasFailed());
    // Switching the host off ends its routines for good. The 20 frames after it add 2 s, twice the
    // delay, and still bring no call.
    host->GetObject().SetActive(false);
    host->GetObject().SetActive(true);
    Frames(20, 0.1);
    EXPECT_EQ(calls, 0);
}

TEST_F(RoutineHosts, OutliveTheSceneAndGoWhenTheRoutineHasEnded)
{
    LogLines log;
    int count = 0;
    RoutineRunner::Run(WaitAndCount(5, &count));
    RoutineRunner::Run(Fail());
    // Each routine gets a host of its own, so the end of one can't take the other with it.
    EXPECT_EQ(FindAll<RoutineRunnerHost>().size(), 2u);
    World::Get().SwitchScene("Next", [] {});
    Frames(3);
    EXPECT_EQ(FindAll<RoutineRunnerHost>().size(), 1u) << "the host of a failed routine must be destroyed too";
    // Together with the 3 frames before, this makes 7, more than the 5 that the routine waits for.
    Frames(4);
    EXPECT_EQ(count, 1);
    EXPECT_FALSE(FindObject("RoutineRunner", true));
}

TEST_F(MainThread, RunsWhatOthersHandOverInOrderAndInOneFrame)
{
    LogLines log;
    MainThreadDispatcher& dispatcher = MainThreadDispatcher::Instance();
    std::string order;
    std::thread([&] {
        EXPECT_EQ(&MainThreadDispatcher::Instance(), &dispatcher);
        dispatcher.Enqueue([&] {
            order += "a";
            dispatcher.Enqueue([&] { order += "d"; });
        });
        dispatcher.Enqueue([] { throw std::runtime_error("broken"); });
        dispatcher.Enqueue({});
        // The thread is joined at once, so the captured locals outlive it and nothing touches the
        // text from two threads at a time.
        dispatcher.Enqueue([&] { order += "c"; });
    }).join();
    EXPECT_EQ(order, "");
    Frames();
    // "d" is handed over while "a" runs. It joins the end of the queue and still runs in the same
    // frame. The two failing entries don't stop those behind them.
    EXPECT_EQ(order, "acd");
    EXPECT_EQ(log.Take(), "MainThreadDispatcher action failed: broken\n"
                          "MainThreadDispatcher action failed: bad_function_call\n");

    World::Get().SwitchScene("Next", [] {});
    Frames();
    EXPECT_EQ(&MainThreadDispatcher::Instance(), &dispatcher);
}
