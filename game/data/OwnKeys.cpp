#include "game/data/OwnKeys.h"

#include "engine/base/Files.h"
#include "game/data/BoostItemType.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/RemoteKeys.h"

#include <algorithm>

namespace rvx {

namespace {

constexpr std::string_view Keys[] = {
    "PlayerCoin",
    "remove_ads",
    "log_buy_coin_data",
    "gacha_pending",
    "is_banned",
    "UnlockAllChallengeKey",
    "AchievementsUnrewarded",
    BytesOfPagesKey,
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

bool IsKeyOfInstallation(std::string_view key)
{
    return key == PlayerSettingStorage::BackupDataIdKey || key.starts_with("debug") || key == "MULTI_CONFIG" ||
           std::ranges::any_of(RemoteKeys(), [&](const RemoteKey& remote) { return remote.key == key; });
}

bool IsHarmless(std::string_view key, std::string_view value)
{
    return !key.ends_with("InUseCharacter") || engine::IsPlainName(value);
}

bool IsOwnKey(std::string_view key)
{
    return std::ranges::find(Keys, key) != std::end(Keys) || IsBoostCount(key) || IsKeyOfInstallation(key) ||
           std::ranges::any_of(Parts, [key](std::string_view part) { return key.find(part) != key.npos; });
}

} // namespace rvx
