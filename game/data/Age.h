/// Computes the age of stored data.
#pragma once

#include "engine/base/Dates.h"

#include <limits>
#include <optional>

namespace rvx {

/// Returns infinity if the time is unknown or lies in the future. A time in the future was stored while the clock was
/// wrong, and the data would otherwise count as new for years.
inline double HoursSince(std::optional<engine::DateTime> kept, engine::DateTime now)
{
    return kept && *kept <= now ? (now - *kept).Hours() : std::numeric_limits<double>::infinity();
}

/// Returns true if the time lies so far in the future that a change of the time zone can't explain it. The clock was
/// wrong when the time was stored.
inline bool IsFarAhead(engine::DateTime kept, engine::DateTime now) { return (kept - now).Hours() > 48; }

/// Returns true if the stored day isn't today. This includes days in the future: they were stored while the clock was
/// wrong, and would otherwise last for years.
inline bool IsNewDay(engine::DateTime kept, engine::DateTime now) { return kept.Date() != now.Date(); }

} // namespace rvx
