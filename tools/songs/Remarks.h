/// What the cast says on the stage while it sings.
#pragma once

#include "tools/songs/Score.h"

#include <string>
#include <vector>

namespace rvx::songs {

/// Remarks in the colour of somebody who rests while they are read and others sing. `stage` is the text of the song's
/// template in content/maps/direction.
std::vector<std::string> FindWrongSpeakers(const Score& score, std::string_view stage);

} // namespace rvx::songs
