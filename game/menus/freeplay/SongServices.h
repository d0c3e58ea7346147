/// What other subjects do for the songs in lists. Each of them sets its own functions; rows hide what nobody can do.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Image.h"
#include "game/chart/Song.h"

#include <functional>

namespace rvx {

struct SongServices {
    using OnSong = std::function<void(SongRef)>;

    // Downloads for later, without a network then
    static inline std::function<bool(const Song&)> isDownloading;
    static inline std::function<void(SongRef, OnSong done, OnSong failed)> download;

    /// Shows the picture behind an address, from the cache when it is there.
    static inline std::function<engine::Routine(engine::Ref<engine::Image>, std::string address)> loadPicture;

    // Panels over the list
    static inline OnSong showLeaderboard;
    static inline OnSong playPreview;
    static inline std::function<void(SongRef, GameMode)> showOptions;
    static inline std::function<void(SongRef, std::function<void()> play)> showRecordedPlays;
};

} // namespace rvx
