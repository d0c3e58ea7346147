/*
 * Answers whether a song is open by asking the stored unlocks of each mode that shares them with
 * the given one. Nothing is copied between modes: sharing happens when the unlocks are read, and
 * OpenInFreePlay writes a single entry that the other selling modes then find.
 */
#include "game/levels/SongOwnership.h"

#include "game/data/PlayerDataPrefs.h"
#include "game/levels/GameModes.h"

#include <algorithm>

namespace rvx {

static bool SellsSongs(GameMode mode) { return !RulesOf(mode).Has(GameModeRules::SellsNoSongs); }

// Two different modes share only if both sell songs. A mode that sells none shares with itself
// alone.
static bool ShareUnlocks(GameMode one, GameMode other)
{
    return one == other || (SellsSongs(one) && SellsSongs(other));
}

static bool IsOpen(GameMode mode, const Song& song, SongUnlockType price)
{
    for (int other = 0; other < GameModeCount; ++other)
        if (ShareUnlocks(mode, GameMode(other)) &&
            PlayerDataPrefs::IsSongUnlocked(GameMode(other), song.id, int(price)))
            return true;
    return false;
}

bool IsSongOpen(GameMode mode, const Song& song) { return IsOpen(mode, song, song.unlockType); }

bool IsSongOpenTo(std::string_view singer, const Song& song)
{
    return (song.IsOnline && song.costAds == 0) || IsSongOpen(GameMode::FreePlay, song) ||
           PlayerDataPrefs::IsCharacterTestSongUnlocked(song.id, singer);
}

int AdsWatchedFor(GameMode mode, const Song& song)
{
    int watched = 0; // the highest count is the total: each new advertisement is added to it
    // With 2 advertisements stored in one selling mode and 3 in another, the result is 3 and not
    // 5.
    for (int other = 0; other < GameModeCount; ++other)
        if (ShareUnlocks(mode, GameMode(other)))
            watched = std::max(watched, PlayerDataPrefs::GetSongAdsUnlock(GameMode(other), song.id));
    return watched;
}

void OpenInFreePlay(const Song& song)
{
    // Asks as if the song cost coins. By its own type, a song with an advertisement price of 0
    // would already count as open, and no permanent entry would be stored.
    if (!IsOpen(GameMode::FreePlay, song, SongUnlockType::BY_COIN))
        PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, song.id, 1);
}

} // namespace rvx
