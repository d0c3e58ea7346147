/*
 * Awaits the delay, then calls the function unless it is empty.
 */
#include "game/core/DelayedAction.h"

namespace rvx {

engine::Routine DelayedAction::Run(float time, std::function<void()> func)
{
    co_await engine::Seconds(time);
    if (func)
        func();
}

} // namespace rvx
