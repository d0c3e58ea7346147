/// Checks what the cast says on the stage during a song.
#pragma once

#include "tools/songs/Score.h"

#include <string>
#include <vector>

namespace rvx::songs {

/// Returns remarks in the colour of a singer who is silent while they are read and others sing. `stage` is the text of
/// the song's template in content/maps/direction.
std::vector<std::string> FindWrongSpeakers(const Score& score, std::string_view stage);

} // namespace rvx::songs
