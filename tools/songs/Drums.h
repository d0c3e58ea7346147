/// Drums and effects that are made from sine waves and noise: "kick", "snare", "hat", "rise" and others.
#pragma once

#include "tools/songs/Sound.h"

#include <string_view>

namespace rvx::songs {

using Drum = void (*)(const TimedNote& hit, Stereo& out);

/// Returns null if there is no such drum.
Drum FindDrum(std::string_view name);

} // namespace rvx::songs
