/// Calls an action once after so many real seconds, on a thread of its own. Destroying the timer cancels it. The action
/// should only pass work to the main thread, and must not destroy its own timer.
#pragma once

#include <functional>
#include <thread>

namespace engine {

class Timer {
public:
    Timer(double seconds, std::function<void()> action);

private:
    std::jthread thread;
};

} // namespace engine
