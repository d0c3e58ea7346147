/// From a score to its two tracks.
#pragma once

#include "engine/base/Result.h"
#include "tools/songs/Score.h"
#include "tools/songs/Sound.h"

namespace rvx::songs {

constexpr double voicesAboveBand = 0.5; ///< LU, in each section while somebody sings

/// Both begin with the song's first sample and are equally long.
struct Tracks {
    Stereo band;
    Stereo voices;
};

/// `only` renders a single part or singer, mastered like the whole; empty for all.
engine::Result<Tracks> RenderSong(const Score& score, const std::string& only = "");

/// One of many sounds that may be heard together in any choice, with no master over them.
struct Layer {
    std::string name;
    std::vector<Stereo> loops; ///< one for each section. What rings on goes into the next one's beginning
};
/// Every singer is one, and all parts whose names begin alike: `beat-kick` and `beat-hat` are the layer `beat`.
engine::Result<std::vector<Layer>> RenderLayers(const Score& score);

/// What makes one want to play the song: its first chorus, faded in and out.
Stereo Preview(const Score& score, const Tracks& tracks);

} // namespace rvx::songs
