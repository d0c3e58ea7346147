/*
 * These tests let real threads work against the main thread and check what it sees: queued
 * actions, logged lines, results of background work and timers. Atomic flags tell the main thread
 * how far another thread has come, so that the checks don't depend on luck. Log listeners capture
 * local variables by reference, so each test removes its listener before it ends.
 */
#include "engine/base/Dispatcher.h"
#include "engine/base/Log.h"
#include "engine/base/Timer.h"
#include "engine/base/Workers.h"

#include <atomic>
#include <chrono>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <stdexcept>
#include <thread>

using namespace engine;
using testing::ElementsAre;

TEST(Dispatcher, RunsAllInOrderAndSurvivesFailures)
{
    std::vector<std::string> lines;
    SetLogListener([&](LogLevel, std::string_view text) { lines.emplace_back(text); });
    Dispatcher dispatcher("Queue");
    std::vector<int> order;
    std::thread([&] {
        dispatcher.Enqueue([&] {
            order.push_back(1);
            dispatcher.Enqueue([&] { order.push_back(4); });
        });
        dispatcher.Enqueue([] { throw std::runtime_error("no"); });
        dispatcher.Enqueue(nullptr);
        dispatcher.Enqueue([&] { order.push_back(3); });
    }).join();
    // The thread has been joined, so four actions wait here. Action 1 adds number 4 only while Run
    // is working, which puts it behind number 3, and this same call must still reach it.
    dispatcher.Run();
    SetLogListener(nullptr);
    EXPECT_THAT(order, ElementsAre(1, 3, 4));
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0], "Queue action failed: no");
}

TEST(Log, ExceptionsSayWhatAndWhere)
{
    std::string line;
    SetLogListener([&](LogLevel level, std::string_view text) { line = level == LogLevel::Exception ? text : ""; });
    try {
        throw std::out_of_range("no such clip");
    } catch (...) {
        LogException("Stage/Singer");
    }
    SetLogListener(nullptr);
    EXPECT_EQ(line, "Stage/Singer: no such clip");
}

TEST(Log, AListenerThatIsRemovedHasHeardItsLastLine)
{
    std::atomic<bool> begins = false, ends = false;
    SetLogListener([&](LogLevel, std::string_view) {
        begins = true;
        // The pause leaves time for the removal to happen while the listener is still busy.
        // SetLogListener has to wait for it, or `ends` would still be false.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        ends = true;
    });
    std::thread writer([] { LogInfo("a line"); });
    while (!begins)
        std::this_thread::yield();
    SetLogListener(nullptr);
    EXPECT_TRUE(ends);
    writer.join();
}

TEST(Workers, ResultsWaitForTheFrame)
{
    std::atomic<bool> ran = false;
    auto job = RunInBackground([&]() -> Result<int> {
        ran = true;
        return 7;
    });
    while (!ran)
        std::this_thread::yield();
    // The work function has been entered or has even returned, yet the job counts as done only
    // after FinishAllWork.
    EXPECT_FALSE(job.Done());
    FinishAllWork();
    ASSERT_TRUE(job.Done());
    EXPECT_EQ(*job.Get(), 7);
}

TEST(Workers, ExceptionsBecomeErrors)
{
    auto job = RunInBackground([]() -> Outcome { throw std::runtime_error("broken"); });
    FinishAllWork();
    ASSERT_TRUE(job.Done());
    ASSERT_FALSE(job.Get());
    EXPECT_EQ(job.Get().Message(), "broken");
}

TEST(Workers, CancelledWorkHasEnded)
{
    std::atomic<bool> mayEnd = false, ran = false;
    for (int i = 0; i < 8; ++i) // more than there are threads, so that the next work can't begin
        RunInBackground([&]() -> Outcome {
            while (!mayEnd)
                std::this_thread::yield();
            return Done{};
        });
    auto job = RunInBackground([&]() -> Outcome {
        ran = true;
        return Done{};
    });
    // This must come before `mayEnd` is set, since a free thread could otherwise begin the job.
    EndWork(job.GetState());
    EndWork(job.GetState()); // must return at once
    mayEnd = true;
    FinishAllWork();
    EXPECT_FALSE(ran);
}

TEST(Timer, FiresOnceOrIsCancelled)
{
    std::atomic<int> fired = 0;
    Timer soon(0.001, [&] { fired++; });
    auto start = std::chrono::steady_clock::now();
    {
        // Leaving the block destroys this timer. That must neither wait for its 60 seconds nor run
        // its action, which would make the count 101.
        Timer cancelled(60, [&] { fired += 100; });
    }
    while (fired == 0)
        std::this_thread::yield();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(30));
    EXPECT_EQ(fired, 1);
}
