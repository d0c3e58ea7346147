/// Renders a score to its two tracks.
#pragma once

#include "engine/base/Result.h"
#include "tools/songs/Score.h"
#include "tools/songs/Sound.h"

namespace rvx::songs {

/// LU by which the voices are louder than the band, in each section while somebody sings
constexpr double voicesAboveBand = 0.5;

/// Both tracks begin with the song's first sample and have the same length.
struct Tracks {
    Stereo band;
    Stereo voices;
};

/// Renders a song. If `only` names a part or a singer, renders just this one, but masters it like a whole song.
engine::Result<Tracks> RenderSong(const Score& score, const std::string& only = "");

/// A sound that can be played together with any other layers. It isn't mastered.
struct Layer {
    std::string name;
    /// One for each section. Sound that continues after a section is in the beginning of the next loop.
    std::vector<Stereo> loops;
};
/// Each singer is a layer. Parts whose names begin alike are one layer: `beat-kick` and `beat-hat` are the layer
/// `beat`.
engine::Result<std::vector<Layer>> RenderLayers(const Score& score);

/// Returns an excerpt for the list of songs: half a minute from the first chorus on, faded in and out.
Stereo Preview(const Score& score, const Tracks& tracks);

} // namespace rvx::songs
