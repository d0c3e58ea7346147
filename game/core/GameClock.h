/// The date and time that calendars, timers and offers go by: the device's own, or the one that a tester has set.
#pragma once

#include "engine/base/Dates.h"

namespace rvx::GameClock {

engine::DateTime Now(); ///< local
/// Since 1970, counted in local time.
int64_t NowMilliseconds();

/// The clock reads `target` now and goes on from there, while debug mode is on.
void SetDebugTime(engine::DateTime target);
void ResetDebugTime();

} // namespace rvx::GameClock
