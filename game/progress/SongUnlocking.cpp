/*
 * Keeps a count of watched advertisements for each mode and song in the player's stored data, and
 * turns a full count into a lasting unlock.
 */
#include "game/progress/SongUnlocking.h"

#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongOwnership.h"

namespace rvx {

int AdsNeededToUnlock(const Song& song) { return song.IsOnline ? song.costAds : GameConfig::NUMBER_ADS_TO_UNLOCK_SONG; }

int RemainingAdsToUnlock(GameMode mode, const Song& song)
{
    // With a price of 3 and 5 watched, a locked song gives -2, so callers must compare with <= 0.
    return song.unlock ? 0 : AdsNeededToUnlock(song) - AdsWatchedFor(mode, song);
}

int AddWatchedAd(GameMode mode, const Song& song)
{
    const int watched = AdsWatchedFor(mode, song) + 1;
    PlayerDataPrefs::SetSongAdsUnlock(mode, song.id, watched);
    return watched;
}

int CountWatchedAd(GameMode mode, const Song& song, int adsToUnlock)
{
    const int watched = AddWatchedAd(mode, song);
    // The count may skip the price: 4 watched before the price fell to 3 makes 5 now, which still
    // unlocks.
    if (watched >= adsToUnlock)
        UnlockSong(mode, song);
    return adsToUnlock - watched;
}

void UnlockSong(GameMode mode, const Song& song)
{
    PlayerDataPrefs::SetSongUnlocked(mode, song.id, 1);
    GameRecords::setLastSongsUnlock(song.id);
    GameRecords::countTotalNumberSongUnlock();
}

} // namespace rvx
