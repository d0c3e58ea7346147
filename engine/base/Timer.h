/// Calls an action once after a real time, from a thread of its own. Destroying the timer cancels it.
/// The action should only hand over to the main thread; it must not destroy its own timer.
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
