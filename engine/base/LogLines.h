/// Keeps log lines for a window that shows them while the program runs.
#pragma once

#include "engine/base/Log.h"

#include <string>
#include <vector>

namespace engine {

struct LogLine {
    LogLevel level;
    std::string text;
};

/// Returns the lines since the last call, but at most the newest thousand. Lines are only kept from the first call on.
std::vector<LogLine> TakeLogLines();

} // namespace engine
