/// The waits in which overlays close.
#pragma once

#include "engine/object/Routine.h"
#include "engine/object/Time.h"

namespace rvx {

/// Game time, but at most a second more of real time: a pause that begins meanwhile would else be spent under the
/// overlay, its menu out of reach.
inline engine::Wait ShortWait(float seconds)
{
    const double over = engine::Time::Now() + seconds, latest = engine::Time::RealNow() + seconds + 1;
    return engine::Until([over, latest] { return engine::Time::Now() >= over || engine::Time::RealNow() >= latest; });
}

} // namespace rvx
