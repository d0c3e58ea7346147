/// The log for a window that shows it while the program runs.
#pragma once

#include "engine/base/Log.h"

#include <string>
#include <vector>

namespace engine {

struct LogLine {
    LogLevel level;
    std::string text;
};

/// What was written since the last call. Kept from the first call on, the newest thousand.
std::vector<LogLine> TakeLogLines();

} // namespace engine
