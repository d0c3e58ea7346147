/// A clock that never stops and is never adjusted, for measuring time within a frame. Time (engine/object/Time.h) only
/// advances from frame to frame.
#pragma once

#include <chrono>

namespace engine {

/// Returns seconds since an unspecified moment in the past, so only differences are meaningful.
inline double SteadyNow()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

} // namespace engine
