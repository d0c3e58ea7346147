/// Finds notes that a listener would take for mistakes.
#pragma once

#include "tools/songs/Score.h"

#include <string>
#include <vector>

namespace rvx::songs {

/// Notes on a beat or held that rub against the chord, and all that leave the key without being in the chord. A note
/// that is held while the chord changes is heard against each. Ornaments pass: at most a beat, and on by a semitone.
/// Any other note that is meant to rub belongs into the chord that the score names.
std::vector<std::string> FindClashes(const Score& score);

} // namespace rvx::songs
