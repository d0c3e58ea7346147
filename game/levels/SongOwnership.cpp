#include "game/levels/SongOwnership.h"

#include "game/data/PlayerDataPrefs.h"
#include "game/levels/GameModes.h"

namespace rvx {

static bool SellsSongs(GameMode mode) { return !RulesOf(mode).Has(GameModeRules::SellsNoSongs); }

static bool IsOpen(GameMode mode, const Song& song, SongUnlockType price)
{
    if (PlayerDataPrefs::IsSongUnlocked(mode, song.id, int(price)))
        return true;
    for (int other = 0; SellsSongs(mode) && other < GameModeCount; ++other)
        if (SellsSongs(GameMode(other)) && PlayerDataPrefs::IsSongUnlocked(GameMode(other), song.id, int(price)))
            return true;
    return false;
}

bool IsSongOpen(GameMode mode, const Song& song) { return IsOpen(mode, song, song.unlockType); }

void OpenInFreePlay(const Song& song)
{
    if (!IsOpen(GameMode::FreePlay, song, SongUnlockType::BY_COIN))
        PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, song.id, 1);
}

} // namespace rvx
