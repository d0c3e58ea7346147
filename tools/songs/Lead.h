/// Measures whether a song can be sung back after one hearing. The figures are about the tune of the lead, the first
/// singer on the player's side.
#pragma once

#include "tools/songs/Score.h"

#include <optional>

namespace rvx::songs {

struct LeadFigures {
    double verse = 0, chorus = 0; ///< syllables a second while the lead sings, or 0 if there is no such section
    /// Most syllables in a row that are too fast to be sung clearly, except in bars with the rhythm of the hook.
    int run = 0;
    int hook = 0;               ///< notes in the hook, the bar with which the lead begins the first chorus
    int returns = 0;            ///< bars of any singer that have the hook's rhythm and steps
    std::optional<double> lift; ///< semitones from the median pitch of the verses up to that of the choruses
    double kept = 0;            ///< share of the lead's notes that are in the normal chart
};
LeadFigures MeasureLead(const Score& score);

} // namespace rvx::songs
