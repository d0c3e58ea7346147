/// What a locked song costs in advertisements.
#pragma once

#include "game/chart/Song.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"

namespace rvx {

inline int AdsNeededToUnlock(const Song& song)
{
    return song.IsOnline ? song.costAds : GameConfig::NUMBER_ADS_TO_UNLOCK_SONG;
}

/// Below 0 when the price has fallen meanwhile.
inline int RemainingAdsToUnlock(GameMode mode, const Song& song)
{
    return song.unlock ? 0 : AdsNeededToUnlock(song) - PlayerDataPrefs::GetSongAdsUnlock(mode, song.id);
}

} // namespace rvx
