/// Drums and effects made from sines and noise: "kick", "snare", "hat", "rise" and others.
#pragma once

#include "tools/songs/Sound.h"

#include <string_view>

namespace rvx::songs {

using Drum = void (*)(const TimedNote& hit, Stereo& out);

/// None when there is no such drum.
Drum FindDrum(std::string_view name);

} // namespace rvx::songs
