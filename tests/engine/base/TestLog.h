/// Collects the lines that are logged while this object exists. Only one such object can exist at a time.
#pragma once

#include "engine/base/Log.h"

#include <string>
#include <utility>

namespace test {

class LogLines {
public:
    /// Leaves out lines below the level `least`.
    explicit LogLines(engine::LogLevel least = engine::LogLevel::Info)
    {
        engine::SetLogListener([this, least](engine::LogLevel level, std::string_view line) {
            if (level >= least)
                text += std::string(line) + "\n";
        });
    }
    ~LogLines() { engine::SetLogListener({}); }
    std::string Take() { return std::exchange(text, ""); }

private:
    std::string text;
};

} // namespace test
