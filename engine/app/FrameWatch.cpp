#include "engine/app/FrameWatch.h"

#include <chrono>
#include <csignal>
#include <utility>

namespace engine {

// In real time. Even a scene that loads on a busy machine, with sanitizers, takes much less.
constexpr std::chrono::seconds LongestFrame(60);

FrameWatch::FrameWatch(std::function<void()> tell) : thread([this, tell = std::move(tell)] { Run(tell); }) {}

FrameWatch::~FrameWatch()
{
    {
        std::lock_guard guard(lock);
        hasEnded = true;
    }
    woken.notify_one();
    thread.join();
}

void FrameWatch::Run(const std::function<void()>& tell)
{
    std::unique_lock guard(lock);
    for (long seen = -1; !woken.wait_for(guard, LongestFrame, [this] { return hasEnded; });)
        if (const long now = frames; std::exchange(seen, now) == now) {
            tell();
            pthread_kill(watched, SIGABRT); // sent to the hanging thread, so that a debugger shows where it hangs
            return;
        }
}

} // namespace engine
