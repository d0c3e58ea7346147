/*
 * Waits on a condition variable instead of a plain sleep, so that the stop requested by the
 * jthread destructor ends the wait early.
 */
#include "engine/base/Timer.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

namespace engine {

Timer::Timer(double seconds, std::function<void()> action)
    : thread([seconds, action = std::move(action)](std::stop_token stop) {
          std::mutex lock;
          std::condition_variable_any sleep;
          std::unique_lock guard(lock);
          // The predicate stays false, so a spurious wakeup doesn't run the action early.
          sleep.wait_for(guard, stop, std::chrono::duration<double>(seconds), [] { return false; });
          if (!stop.stop_requested())
              action();
      })
{}

} // namespace engine
