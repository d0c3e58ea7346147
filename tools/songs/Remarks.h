/// Checks what the cast says on the stage during a song.
#pragma once

#include "tools/songs/Score.h"

#include <string>
#include <vector>

namespace rvx::songs {

/// Finds remarks whose colour belongs to a silent singer, although others sing while the remark is shown: players would
/// think that the wrong one speaks. `stage` is the text of the song's template in content/maps/direction. Returns a
/// message for each such remark, and for each syntax error in the text.
std::vector<std::string> FindWrongSpeakers(const Score& score, std::string_view stage);

} // namespace rvx::songs
