/// Whether a song can be sung back after one hearing: figures of the lead's tune. The lead is the first singer on the
/// player's side.
#pragma once

#include "tools/songs/Score.h"

#include <optional>

namespace rvx::songs {

struct LeadFigures {
    double verse = 0, chorus = 0; ///< syllables a second while it is sung, 0 where there is no such section
    int run = 0;                  ///< most of them in a row without time to shape them, where they aren't the hook
    int hook = 0;                 ///< notes in the bar with which the lead begins the first chorus
    int returns = 0;              ///< bars that have its rhythm and its steps, whoever sings them
    std::optional<double> lift;   ///< semitones from the verses' middle pitch up to the choruses'
    double kept = 0;              ///< share of the lead's notes that the normal chart asks for
};
LeadFigures MeasureLead(const Score& score);

} // namespace rvx::songs
