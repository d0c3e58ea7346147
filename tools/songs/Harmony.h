/// Finds notes that listeners would take for mistakes.
#pragma once

#include "tools/songs/Score.h"

#include <string>
#include <vector>

namespace rvx::songs {

/// Returns notes outside the key, and notes on a beat or long ones that are a semitone above a note of the chord. Notes
/// of the chord are always right. If the chord changes during a note, the note is checked against both. Ornaments are
/// allowed: notes of at most a beat that move on by a semitone.
/// To allow any other note, name a chord in the score that contains it.
std::vector<std::string> FindClashes(const Score& score);

} // namespace rvx::songs
