/// Checks whether something is offered now. Its data gives the start and the end in local time; an empty text means no
/// limit. At the end time itself, the offer is over.
#pragma once

#include "engine/base/Dates.h"

#include <string_view>

namespace rvx {

/// Returns false if a time can't be parsed, and logs it with the name `what`.
bool IsWithin(std::string_view startTime, std::string_view endTime, engine::DateTime now, std::string_view what);

} // namespace rvx
