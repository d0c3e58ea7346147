/*
 * Keeps one flag per caller's key in the stored settings, where a missing flag reads as locked.
 */
#include "game/data/GameModeStorage.h"

#include "game/data/StoredKey.h"

namespace rvx {

bool GameModeStorage::IsHardModeUnlocked(std::string_view key) const
{
    return GetValue(StoredKey(key, "-hard-mode-unlock"), 0) == 1;
}

void GameModeStorage::SetHardModeUnlocked(std::string_view key, bool unlocked)
{
    // The conversion is needed because SetValue is deleted for bool.
    SetValue(StoredKey(key, "-hard-mode-unlock"), int(unlocked));
}

} // namespace rvx
