/// Song catalogues that came from a server: bundles with one data asset each.
#pragma once

#include "engine/object/Routine.h"
#include "engine/scene/Bundles.h"
#include "game/content/songs/SongData.h"

namespace rvx {

/// Promoted songs only open their links, so nothing of them has to be there.
enum class SongListUse { Play, Promote };

/// Reads it while the picture moves. Taking it is quick then.
engine::Routine ReadSongData(engine::BundleRef bundle);
/// None when there is no catalogue in it, or one with a song that can't be played or kept: the reason is in the log.
/// The bundle is closed, pictures of the songs stay.
engine::AssetRef<SongData> TakeSongData(const engine::BundleRef& bundle, SongListUse use = SongListUse::Play);

} // namespace rvx
