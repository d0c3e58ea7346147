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

/// What makes one want to play the song: its first chorus, faded in and out.
Stereo Preview(const Score& score, const Tracks& tracks);

} // namespace rvx::songs
