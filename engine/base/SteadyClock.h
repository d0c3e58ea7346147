/// Clocks that are never adjusted, for measuring time within a frame. Time (engine/object/Time.h) only advances from
/// frame to frame.
#pragma once

#include <chrono>
#include <time.h>

namespace engine {

/// Returns seconds since an unspecified moment in the past, so only differences are meaningful. This clock stops while
/// the machine sleeps, as those of sound and input events do.
inline double SteadyNow()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// Returns the same, but also counts the time during which the machine sleeps.
inline double SteadyNowWithSleep()
{
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

} // namespace engine
