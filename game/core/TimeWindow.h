/// From when to when something is offered, as authored data writes it: local time, empty for no limit. The end itself
/// is outside.
#pragma once

#include "engine/base/Dates.h"

#include <string_view>

namespace rvx {

/// Not when a time can't be read: `what` is then named in the log.
bool IsWithin(std::string_view startTime, std::string_view endTime, engine::DateTime now, std::string_view what);

} // namespace rvx
