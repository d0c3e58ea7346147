#include "game/levels/SongPrices.h"

#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/RisingPrice.h"
#include "game/levels/SongOwnership.h"

#include <algorithm>
#include <utility>

namespace rvx {

using Songs = std::vector<SongRef>;

/// Sets the prices. At a configured distance one song costs coins, more than the one before; the others cost
/// advertisements.
static void CountPrices(const Songs& songs)
{
    for (const SongRef& song : songs)
        if (std::exchange(song->NumCoinUnlockRuntime, 0) != 0)
            song->unlockType = SongUnlockType::BY_ADS; // its coin price is from an earlier order or configuration
    const int distance = GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN;
    if (GameConfig::IS_COIN_SYSTEM_ENABLED <= 0 || distance < 1)
        return;
    const RisingPrice price{distance, GameConfig::NUM_COIN_UNLOCK_EACH_SONG,
                            GameConfig::NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK,
                            GameConfig::MAX_COIN_NEED_TO_UNLOCK_SONG};
    for (int i = 1; i < int(songs.size()); ++i) {
        const bool costsCoins = i % distance == 0;
        songs[i]->unlockType = costsCoins ? SongUnlockType::BY_COIN : SongUnlockType::BY_ADS;
        songs[i]->NumCoinUnlockRuntime = costsCoins ? price.At(i) : -1;
    }
}

/// Returns true if the songs are the same and only their prices are calculated again, after a change of the
/// configuration.
static bool IsSameList(const Songs& songs, const Songs& before)
{
    return !before.empty() && std::ranges::count(songs, before.front()) > 0;
}

/// Returns the songs that are open without coins and that the player would miss. In the first run of the program, and
/// if the list is the same, these are only songs that were downloaded or played.
static std::vector<std::string> OpenForNothing(const Songs& songs, bool isSameList)
{
    const bool isKnown = !isSameList && PlayerDataPrefs::GetNumberTimePlayGame() > 1;
    std::vector<std::string> ids;
    for (const SongRef& song : songs)
        if (song->unlockType != SongUnlockType::BY_COIN && IsSongOpen(GameMode::FreePlay, *song) &&
            (isKnown || song->HasCachedAsset() || PlayerDataPrefs::WasSung(song->id)))
            ids.push_back(song->id);
    return ids;
}

static void KeepOpen(const std::vector<std::string>& songIds, const Songs& songs)
{
    for (const SongRef& song : songs)
        if (song->unlockType == SongUnlockType::BY_COIN && std::ranges::count(songIds, song->id))
            OpenInFreePlay(*song);
}

void SetPrices(const Songs& songs, const Songs& before)
{
    const std::vector<std::string> openForNothing = OpenForNothing(before, IsSameList(songs, before));
    CountPrices(songs);
    KeepOpen(openForNothing, songs);
}

} // namespace rvx
