/*
 * Decides from the key of a stored setting who owns it, and from the owner what web pages may
 * store or read and what goes into a backup. OwnerOf asks in a fixed order: keys of the
 * installation, whole keys, counts of boost items, then parts of keys. The first match wins, and a
 * key without a match belongs to Nobody, so pages may store it and backups lack it. A new setting
 * of the game therefore needs an entry here. OutlivesProgress and IsSafeValue don't ask for the
 * owner, but test the key themselves.
 */
#include "game/data/OwnKeys.h"

#include "engine/base/Files.h"
#include "game/data/BoostItemType.h"
#include "game/data/GameMode.h"
#include "game/data/Ledger.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/RemoteKeys.h"

#include <algorithm>
#include <string>

namespace rvx {

namespace {

// In Keys, the text is a whole key; in Parts, it may occur anywhere in the key.
struct KnownKey {
    std::string_view text;
    KeyOwner owner;
};

constexpr KnownKey Keys[] = {
    {"log_buy_coin_data", KeyOwner::Device},
    {"is_banned", KeyOwner::Device},
    {BytesOfPagesKey, KeyOwner::Device},
    {WebGameStatesKey, KeyOwner::Device},
    {WebGamePortsKey, KeyOwner::Device},
    {"feedback_address", KeyOwner::Device},
    {"feedback_message", KeyOwner::Device},
    {"chosen_difficulty", KeyOwner::Device},
    {"landscape_control", KeyOwner::Device},

    // Rewards for watching advertisements, and how often a day they were given
    {"NumberAdAccumulateReward", KeyOwner::Device},
    {"NumberTimeReceiveAdAccumulateReward", KeyOwner::Device},
    {"LastTimeLoginAdAccumulate", KeyOwner::Device},
    {"NumTimeGetMoreCoinByAdsInDay", KeyOwner::Device},
    {"lastTimeGetMoreCoin", KeyOwner::Device},
    {"last_time_out_game", KeyOwner::Device},

    {"PlayerCoin", KeyOwner::Game},
    {"remove_ads", KeyOwner::Game},
    {"gacha_pending", KeyOwner::Game},
    {"UnlockAllChallengeKey", KeyOwner::Game},
    {"AchievementsUnrewarded", KeyOwner::Game},
};

/// Parts of keys that also contain ids. The first part that occurs in a key decides.
constexpr KnownKey Parts[] = {
    {LedgerPrefix, KeyOwner::Game}, // its keys contain those of counts

    // Leaderboards identify players by their device.
    {"post_high_score_", KeyOwner::Device},
    {"listPlayerPP_", KeyOwner::Device},
    {"_Unsent", KeyOwner::Device},
    {"paid_download_", KeyOwner::Device},
    {"web_song_home_", KeyOwner::Device},
    {KeptFilePrefix, KeyOwner::Device},

    {"unlock_song_", KeyOwner::Game},
    {"unlock_char_", KeyOwner::Game},
    {"UnlockCharacter", KeyOwner::Game},
    {"UnlockWeapon", KeyOwner::Game},
    {"ads_song_", KeyOwner::Game},
    {"WeekUnlock-", KeyOwner::Game},
    {"SongOption-", KeyOwner::Game},
    {"gachaItem_", KeyOwner::Game},
    {"EventRewardReceived-", KeyOwner::Game},
    {"_reward_", KeyOwner::Game},
    {"login-bonus-claimed-reward-", KeyOwner::Game},
    {"AchievementStorage_Collected_", KeyOwner::Game},
    {"ChallengeStorage_GetOver", KeyOwner::Game},

    {"high_score", KeyOwner::Progress},
    {"Rating_", KeyOwner::Progress},
    {"number_time_play_song", KeyOwner::Progress},
    {"WeekComplete-", KeyOwner::Progress},
    {"week-run-", KeyOwner::Progress},
    {"last-week-", KeyOwner::Progress},
    {"end-of-story-", KeyOwner::Progress},
    {"current-week-unlock", KeyOwner::Progress},
    {"-hard-mode-unlock", KeyOwner::Progress},
    {"unlock-note_up-", KeyOwner::Progress},
    {"IsUnlockChar2", KeyOwner::Progress},
    {"AchievementCounterKey_", KeyOwner::Progress},
    {"NoMissedSongsInWeekKey_", KeyOwner::Progress},
    {"GameCounter_", KeyOwner::Progress},
    {"login-day-", KeyOwner::Progress},
    {"last-time-login", KeyOwner::Progress},
    {"total_number_song_unlock", KeyOwner::Progress},
    {"last_songs_unlock", KeyOwner::Progress},

    {"favorite_song_", KeyOwner::Player},
    {"ModPin", KeyOwner::Player},
    {"InUseWeapon", KeyOwner::Player},
    {"InUseCharacter", KeyOwner::Player},
    {"current_gun_id", KeyOwner::Player},
    {"NOTE-Color-", KeyOwner::Player},
    {"PlayerNameKey", KeyOwner::Player},
    {"PlayerAvatar", KeyOwner::Player},
};

// Recognises the keys that PlayerDataPrefs builds for boost items: "num_" and the whole name of a
// type.
bool IsBoostCount(std::string_view key)
{
    if (!key.starts_with("num_"))
        return false;
    // Counts up until NameOf returns an empty name. A type with an empty name in the middle would
    // hide those after it.
    for (int type = 0; !NameOf(BoostItemType(type)).empty(); ++type)
        if (key.substr(4) == NameOf(BoostItemType(type)))
            return true;
    return false;
}

bool IsKeyOfInstallation(std::string_view key)
{
    // The prefix "debug" also covers "debug-offset-time", the shifted clock of testers.
    return key == PlayerSettingStorage::BackupDataIdKey || key.starts_with(MovedToBackupPrefix) ||
           key.starts_with("debug") || key == "MULTI_CONFIG" ||
           std::ranges::any_of(RemoteKeys(), [&](const RemoteKey& remote) { return remote.key == key; });
}

/// Returns true for a best score or rating whose key doesn't contain the name of a mode.
bool IsWithoutMode(const KnownKey& part, std::string_view key)
{
    // Compares with the texts in Parts, so a change of these two entries must be repeated here.
    if (part.text != "high_score" && part.text != "Rating_")
        return false;
    // The underscores on both sides keep an id that merely contains a mode's name from being taken
    // for the mode.
    for (int mode = 0; mode < GameModeCount; ++mode)
        if (key.find("_" + std::string(NameOf(GameMode(mode))) + "_") != key.npos)
            return false;
    return true;
}

} // namespace

KeyOwner OwnerOf(std::string_view key)
{
    // Must come first: the rest of such a key can look like another setting.
    // "in_backup_unlock_song_x" would otherwise match "unlock_song_" and belong to Game.
    if (IsKeyOfInstallation(key))
        return KeyOwner::Installation;
    if (const auto* known = std::ranges::find(Keys, key, &KnownKey::text); known != std::end(Keys))
        return known->owner;
    if (IsBoostCount(key))
        return KeyOwner::Game;
    // Searches the whole key, because some keys have a prefix, as in "GF-UnlockCharacter5". The
    // order of Parts matters: "post_high_score_" has to be found before "high_score", or posted
    // scores would count as Progress.
    for (const KnownKey& part : Parts)
        if (key.find(part.text) != key.npos)
            return IsWithoutMode(part, key) ? KeyOwner::Score : part.owner;
    return KeyOwner::Nobody;
}

bool MayPagesStore(std::string_view key)
{
    const KeyOwner owner = OwnerOf(key);
    // A best score with a mode in its key is Progress and is refused here, while one without a
    // mode is Score and is accepted.
    return owner == KeyOwner::Nobody || owner == KeyOwner::Score || owner == KeyOwner::Player;
}

bool MayPagesStore(std::string_view key, std::string_view value)
{
    const bool isName = key == PlayerSettingStorage::NameKey;
    return MayPagesStore(key) && IsSafeValue(key, value) && (!isName || PlayerSettingStorage::IsPlayerName(value));
}

bool IsForPages(std::string_view key) { return OwnerOf(key) == KeyOwner::Player; }

bool MayPagesRead(std::string_view key)
{
    // Without this test, a key such as "web_value_7_x" would belong to Nobody, and any game could
    // read it by its full key.
    const bool isOfOneGame = key.starts_with(PageValuePrefix);
    return !isOfOneGame && (MayPagesStore(key) || OwnerOf(key) == KeyOwner::Progress);
}

// Relies on the order of KeyOwner: Game, Progress, Score and Player must stay behind Nobody,
// Installation and Device.
bool IsInBackup(std::string_view key) { return OwnerOf(key) >= KeyOwner::Game; }

bool OutlivesProgress(std::string_view key)
{
    // The owner can't decide this: WebGamePortsKey and "feedback_message" both belong to Device,
    // but the second is not kept.
    return key == PlayerSettingStorage::BackupDataIdKey || key == WebGameStatesKey || key == WebGamePortsKey ||
           key == MadeSingersKey || key == LightInWorkKey || key.starts_with("web_song_home_") ||
           key.starts_with(MovedToBackupPrefix) || key.starts_with("ListRecorded_");
}

bool IsSafeValue(std::string_view key, std::string_view value)
{
    // Tests the end of the key, so that the setting is also checked when a prefix stands before
    // it. Values of other keys pass unchecked.
    return !key.ends_with("InUseCharacter") || engine::IsPlainName(value);
}

} // namespace rvx
