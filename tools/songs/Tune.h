/// What one side sings in a song, on its way into the chart: which of its notes a difficulty keeps.
#pragma once

#include "tools/songs/ChartRules.h"
#include "tools/songs/Score.h"

#include <vector>

namespace rvx::songs {

struct TuneNote {
    const SungNote* note = nullptr;
    double start = 0, end = 0; ///< seconds
    double sungOn = 0;         ///< until when the line goes on without a breath
    double weight = 0;         ///< how much the tune would miss it
    bool opensPhrase = false;
    bool answers = false; ///< not the first singer's: the tune comes before it
    bool beside = false;  ///< sung by a second singer while the first holds a note
    bool quiet = false;   ///< in a section that says so
    bool isSung = true;   ///< by one of the cast, not an instrument
};

/// All lines of a side together, in order of time. The second singer's notes count beside held notes only.
std::vector<TuneNote> ReadTune(const Score& score, Side side);

/// Keeps the notes that carry the tune, as many and as close as the rules allow.
std::vector<TuneNote> Thin(const std::vector<TuneNote>& tune, const ChartRules& rules, double place);

} // namespace rvx::songs
