/*
 * Keeps actions in a queue under a lock and runs them in the order in which they were added, on
 * the thread that calls Run.
 */
#include "engine/base/Dispatcher.h"

#include "engine/base/Log.h"

#include <chrono>

namespace engine {

void Dispatcher::Enqueue(std::function<void()> action)
{
    std::lock_guard guard(lock);
    actions.push_back(std::move(action));
}

// Takes the action out under the lock but leaves running it to the caller, so that an action can
// call Enqueue without a deadlock.
bool Dispatcher::Next(std::function<void()>& action)
{
    std::lock_guard guard(lock);
    if (actions.empty())
        return false;
    action = std::move(actions.front());
    actions.pop_front();
    return true;
}

void Dispatcher::RunOne(const std::function<void()>& action)
{
    try {
        action();
    } catch (...) {
        LogException(name + " action failed");
    }
}

void Dispatcher::Run()
{
    using Clock = std::chrono::steady_clock;
    std::function<void()> action;
    if (!Next(action))
        return;
    auto start = Clock::now();
    // An exception ends only its own action, not this loop.
    do
        RunOne(action);
    while (Next(action));
    std::chrono::duration<double> time = Clock::now() - start;
    if (time.count() > 1)
        LogWarning("{} held the frame for {:.1f} s", name, time.count());
}

} // namespace engine
