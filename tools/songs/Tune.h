/// The notes that one side sings in a song, and the choice of those that a difficulty keeps.
#pragma once

#include "tools/songs/ChartRules.h"
#include "tools/songs/Score.h"

#include <vector>

namespace rvx::songs {

struct TuneNote {
    const SungNote* note = nullptr;
    double start = 0, end = 0; ///< seconds
    double sungOn = 0;         ///< the time until which the line continues without a breath
    double weight = 0;         ///< how important the note is for the tune
    bool opensPhrase = false;
    bool isSecondSinger = false; ///< sung by another than the first singer, whose notes are more important
    bool beside = false;         ///< sung by a second singer while the first holds a note
    bool quiet = false;          ///< in a section with quiet=yes
    bool isSung = true;          ///< sung by one of the cast, not played by an instrument
};

/// Returns the notes of all singers on a side, in order of time. A note that begins while an earlier singer of the
/// score is singing is marked with `beside`. Only hard charts contain such notes, and only while the player holds the
/// other singer's note.
std::vector<TuneNote> ReadTune(const Score& score, Side side);

/// Keeps the most important notes, as many and as close together as the rules allow. `place` is the song's place in the
/// game (ChartRules).
std::vector<TuneNote> Thin(const std::vector<TuneNote>& tune, const ChartRules& rules, double place);

} // namespace rvx::songs
