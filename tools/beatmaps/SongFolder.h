/// Converts beatmaps to a song of the game: a folder that can be packed into a bundle (docs/bundles.md).
#pragma once

#include <string>

namespace rvx::beatmaps {

/// `input` is a beatmap or a folder of beatmaps, which become the difficulties of one song, from easy to hell. The
/// song's id is the name of `folder`. If an error occurs, throws an exception with the reason and doesn't create the
/// folder.
/// Returns the song's entry for a list of songs.
std::string MakeSongFolder(const std::string& input, const std::string& folder);

} // namespace rvx::beatmaps
