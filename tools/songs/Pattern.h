/// Reads the notation for the bars of a part: tokens divide a bar evenly, `[a b]` share one place, `-` holds the note
/// before, `.` is a rest.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx::songs {

/// Musical time. A beat can be divided evenly by 2, 3, 4, 5 and 6, and down to sixty-fourths.
using Ticks = int;
constexpr Ticks ticksPerBeat = 960;
constexpr int beatsPerBar = 4;
constexpr Ticks ticksPerBar = ticksPerBeat * beatsPerBar;

struct PatternEvent {
    Ticks start = 0;
    Ticks length = 0;
    std::string text;
};

struct Pattern {
    int bars = 0;
    std::vector<PatternEvent> events;
};

/// Reads bars that are separated by `|`. `x*4` repeats a token within its place, `%` repeats the bar before.
engine::Result<Pattern> ParsePattern(std::string_view text);

} // namespace rvx::songs
