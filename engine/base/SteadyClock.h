/// The clock that nothing sets or holds, for what can't wait for a frame: Time (engine/object/Time.h) stands still in
/// between.
#pragma once

#include <chrono>

namespace engine {

/// In seconds; only differences mean something.
inline double SteadyNow()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

} // namespace engine
