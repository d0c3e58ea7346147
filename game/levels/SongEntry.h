/// What every way into a play has in common: the song is fetched, then its scene is loaded.
#pragma once

#include "engine/object/Routine.h"
#include "game/chart/Song.h"

#include <functional>
#include <memory>

namespace rvx {

struct SongFetch {
    bool isAdOver = true; ///< one may be shown meanwhile; it is waited for
    bool isThere = false; ///< the song can be played
    std::function<void(float)> onProgress;
};

/// When the song doesn't come, the player is told, unless it was the player who gave the wait up.
engine::Routine FetchSong(SongRef song, std::shared_ptr<SongFetch> fetch);

/// An advertisement when one is due, then `load`.
void LoadAfterAd(engine::Ref<engine::Component> host, std::function<void()> load);

/// After a press on a song.
engine::Routine GoToPlay(engine::Ref<engine::Component> host, std::function<void()> load);

/// Loads the scene in which the level controller's song is played, and tells the overlay how far that is. The present
/// scene ends with it, and the caller too, unless there is none or another one was wanted meanwhile.
engine::Routine LoadPlayScene();

} // namespace rvx
