#include "game/data/OwnKeys.h"

#include "game/data/BoostItemType.h"
#include "game/data/PlayerSettingStorage.h"

#include <algorithm>

namespace rvx {

namespace {

constexpr std::string_view Keys[] = {
    PlayerSettingStorage::BackupDataIdKey, // who knows it can fetch the player's backup
    "PlayerCoin",
    "remove_ads",
    "log_buy_coin_data",
    "gacha_pending",
    "is_banned",
    "UnlockAllChallengeKey",
    "AchievementsUnrewarded",
};
/// Ids stand around them.
constexpr std::string_view Parts[] = {
    "unlock_song_",
    "unlock_char_",
    "UnlockCharacter",
    "ads_song_",
    "WeekUnlock-",
    "SongOption-",
    "gachaItem_",
    "EventRewardReceived-",
    "_reward_",
    "login-bonus-claimed-reward-",
    "AchievementStorage_Collected_",
    "ChallengeStorage_GetOver",
};

bool IsBoostCount(std::string_view key)
{
    if (!key.starts_with("num_"))
        return false;
    for (int type = 0; !NameOf(BoostItemType(type)).empty(); ++type)
        if (key.substr(4) == NameOf(BoostItemType(type)))
            return true;
    return false;
}

} // namespace

bool IsOwnKey(std::string_view key)
{
    return std::ranges::find(Keys, key) != std::end(Keys) || IsBoostCount(key) ||
           std::ranges::any_of(Parts, [key](std::string_view part) { return key.find(part) != key.npos; });
}

} // namespace rvx
