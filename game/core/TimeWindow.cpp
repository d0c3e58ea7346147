/*
 * Turns both texts into times and compares them with `now`: the start itself is inside the window,
 * the end isn't.
 */
#include "game/core/TimeWindow.h"

#include "engine/base/Log.h"

namespace rvx {

using engine::DateTime;

bool IsWithin(std::string_view startTime, std::string_view endTime, DateTime now, std::string_view what)
{
    auto read = [&](std::string_view text, DateTime unlimited) {
        const std::optional<DateTime> time = text.empty() ? unlimited : DateTime::Parse(text);
        if (!time)
            engine::LogError("{} has an unreadable time: {}", what, text);
        return time;
    };
    // An empty start becomes `now`, which passes the comparison below.
    const std::optional<DateTime> start = read(startTime, now);
    if (!start || *start > now)
        return false;
    const std::optional<DateTime> end = read(endTime, {INT64_MAX});
    return end && *end > now;
}

} // namespace rvx
