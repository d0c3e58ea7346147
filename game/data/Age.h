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

} // namespace rvx
