/// How old what was kept is.
#pragma once

#include "engine/base/Dates.h"

#include <limits>
#include <optional>

namespace rvx {

/// Endless when it isn't known, or lies ahead: a clock was wrong then, and would keep it young for years.
inline double HoursSince(std::optional<engine::DateTime> kept, engine::DateTime now)
{
    return kept && *kept <= now ? (now - *kept).Hours() : std::numeric_limits<double>::infinity();
}

/// Further than any journey through the time zones leads back: the clock was wrong when it was kept.
inline bool IsFarAhead(engine::DateTime kept, engine::DateTime now) { return (kept - now).Hours() > 48; }

/// Also when the day that was kept lies ahead: a clock was wrong then, and the day would last for years.
inline bool IsNewDay(engine::DateTime kept, engine::DateTime now) { return kept.Date() != now.Date(); }

} // namespace rvx
