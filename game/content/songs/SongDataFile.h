/// Reads song catalogues that were downloaded from a server. Each is a bundle with one data asset.
#pragma once

#include "engine/object/Routine.h"
#include "engine/scene/Bundles.h"
#include "game/content/songs/SongData.h"

namespace rvx {

/// The purpose of a list of songs. Promoted songs only open their links, so they need neither a stage nor an address
/// for one.
enum class SongListUse { Play, Promote };

/// Loads the catalogue in the background, so that TakeSongData doesn't delay a frame afterwards.
engine::Routine ReadSongData(engine::BundleRef bundle);
/// Returns the catalogue in the bundle. Returns null if there is none, if the player couldn't play any of its songs, or
/// if one of them is invalid; the reason is logged. Closes the bundle, but keeps the pictures of the songs.
engine::AssetRef<SongData> TakeSongData(const engine::BundleRef& bundle, SongListUse use = SongListUse::Play);

} // namespace rvx
