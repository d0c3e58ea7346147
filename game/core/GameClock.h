/// The date and time for calendars, timers and offers: those of the device, or those that a tester has set.
#pragma once

#include "engine/base/Dates.h"

namespace rvx::GameClock {

engine::DateTime Now(); ///< in local time
/// Returns the milliseconds since 1970 in local time.
int64_t NowMilliseconds();

/// Sets the clock to `target`. It continues from there, but only applies in debug mode.
void SetDebugTime(engine::DateTime target);
void ResetDebugTime();

} // namespace rvx::GameClock
