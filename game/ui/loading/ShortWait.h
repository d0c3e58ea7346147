/// Waits for the closing animations of loading overlays.
#pragma once

#include "engine/object/Routine.h"
#include "engine/object/Time.h"

namespace rvx {

/// Waits in game time, but at most one second longer in real time. Otherwise a pause that begins meanwhile would leave
/// the overlay in front of the pause menu.
inline engine::Wait ShortWait(float seconds)
{
    const double over = engine::Time::Now() + seconds, latest = engine::Time::RealNow() + seconds + 1;
    return engine::Until([over, latest] { return engine::Time::Now() >= over || engine::Time::RealNow() >= latest; });
}

} // namespace rvx
