/// A beatmap as a song of the game: a folder that becomes a bundle (docs/bundles.md).
#pragma once

#include <string>

namespace rvx::beatmaps {

/// `input` is a beatmap, or a folder of them: then each is a difficulty of the same song, from easy to hell. The song's
/// id is the name of `folder`, which appears as a whole, or not at all with an exception that tells why.
/// Returns the song's entry for a list of songs.
std::string MakeSongFolder(const std::string& input, const std::string& folder);

} // namespace rvx::beatmaps
