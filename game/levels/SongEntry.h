/// The steps that every start of a play has in common: downloading the song, then loading its scene.
#pragma once

#include "engine/object/Routine.h"
#include "game/chart/Song.h"

#include <functional>
#include <memory>

namespace rvx {

struct SongFetch {
    bool isAdOver = true; ///< false while an advertisement is shown; FetchSong waits for it
    bool isThere = false; ///< the song can be played
    std::function<void(float)> onProgress;
};

/// Downloads a song. If this fails, tells the player, unless the player has cancelled it.
engine::Routine FetchSong(SongRef song, std::shared_ptr<SongFetch> fetch);

/// Calls `load`, after an advertisement if one is due.
void LoadAfterAd(engine::Ref<engine::Component> host, std::function<void()> load);

/// Waits until the loading overlay covers the screen, then calls `load`, after an advertisement if one is due.
engine::Routine GoToPlay(engine::Ref<engine::Component> host, std::function<void()> load);

/// Loads the play scene of the current song and shows the progress on the overlay. This destroys the current scene and
/// the caller with it. The caller goes on only if the play scene doesn't exist or another scene was requested
/// meanwhile.
engine::Routine LoadPlayScene();

} // namespace rvx
