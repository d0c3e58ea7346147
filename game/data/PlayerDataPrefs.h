/// The player's progress, belongings and caches by name, kept in the stored settings. Nothing is held in memory but the
/// flags of this run. Setters of flags take 1 or 0; dates that can't be read are the smallest one, so they count as
/// past.
#pragma once

#include "engine/base/Dates.h"
#include "engine/base/Math.h"
#include "game/data/BoostItemType.h"
#include "game/data/GameMode.h"
#include "game/data/StoredValue.h"

#include <atomic>
#include <string>
#include <string_view>
#include <vector>

namespace rvx {

struct PlayerDataPrefs {
    using View = std::string_view;

    // Songs. Unlocks and counts of older versions are still read, each under its own kind of key.
    /// Takes a Song. Songs that only cost advertisements are open while that price is 0.
    template<class Song> static bool IsSongUnlocked(GameMode mode, const Song& song)
    {
        return IsSongUnlocked(mode, song.id, int(song.unlockType));
    }
    static bool IsSongUnlocked(GameMode mode, View songId, int unlockType);
    static bool IsSongIdUnlocked(GameMode mode, View songId);
    static void SetSongUnlocked(GameMode mode, View songId, int value);
    static int GetSongAdsUnlock(GameMode mode, View songId); ///< advertisements watched for it
    static void SetSongAdsUnlock(GameMode mode, View songId, int value);
    static bool IsCharacterTestSongUnlocked(View songId, View characterId);
    static void SetCharacterTestSongUnlocked(View songId, View characterId, int value);
    static int GetCharacterTestSongAdsUnlock(View songId, View characterId);
    static void SetCharacterTestSongAdsUnlock(View songId, View characterId, int value);
    static bool IsFavoriteSong(View songId); ///< in all lists
    static void SetFavoriteSong(View songId, int value);
    static bool IsSongOptionUnlocked(GameMode mode, View songId);
    static void SetSongOptionUnlocked(GameMode mode, View songId, int value);
    static std::string GetLastLevel(GameMode mode); ///< the song that was started last
    static void SetLastLevel(GameMode mode, View songId);
    static std::vector<std::string> GetRecordedList(View songId);
    static void SetRecordedList(View songId, const std::vector<std::string>& ids);

    // Scores. The score key is the event's id before a song's id, "mode-story" or "week-" and a week's id.
    static int GetHighScore(GameMode mode, View scoreKey);
    static bool WasSung(View songId);                                     ///< in any mode that keeps a best score
    static bool TrySetHighScore(GameMode mode, View scoreKey, int score); ///< whether it is a new one
    static void SetPostedHighScore(GameMode mode, View scoreKey, int score);
    static bool IsHighScorePosted(GameMode mode, View scoreKey, int score);
    static int GetRating(View songId, Difficulty difficulty, GameMode mode);
    static bool TrySetRating(View songId, Difficulty difficulty, int rating, GameMode mode);
    static bool IsHighScoreConverted();
    static void SetHighScoreConverted(int value);

    // Weeks and mods
    static bool IsWeekUnlocked(GameMode mode, View weekId);
    static void SetWeekUnlocked(GameMode mode, View weekId, int value);
    static bool IsWeekComplete(GameMode mode, View weekId);
    static void SetWeekComplete(GameMode mode, View weekId, int value);
    static int GetModPinStatus(GameMode mode, View modId); ///< 0: not pinned, else its place in the order
    static void SetModPinStatus(GameMode mode, View modId, int value);
    static int GetModPinnedIndex(GameMode mode); ///< the last place that was given
    static void SetModPinnedIndex(GameMode mode, int value);

    // Characters and collections. The prefix names the collection: "", "GF-", "OP-", "NOTE-", "healthbar-" ...
    static bool IsCharacterUnlocked(View characterId);
    static void SetCharacterUnlocked(View characterId, int value);
    static bool IsUnlockFlagSet(View prefix, View itemId);
    static void SetUnlockFlag(View prefix, View itemId, int value);

    // Login bonus and events
    static int GetLoginDay(View bonusId);
    static void SetLoginDay(View bonusId, int value);
    static bool IsLoginBonusRewardClaimed(View bonusId, int day);
    static void SetLoginBonusRewardClaimed(View bonusId, int day, int value);
    static engine::DateTime GetLastLoginDate();
    static void SetLastLoginDate(View date);
    static bool IsEventRewardReceived(View eventId, View weekId);
    static void SetEventRewardReceived(View eventId, View weekId, int value);

    // Coins and items. Nobody checks the balance here: it can go below 0.
    static int GetPlayerCoin();
    static void SetPlayerCoin(int value);
    static void AddPlayerCoin(int amount);
    static void SubtractPlayerCoin(int amount);
    static int GetBoostItemCount(BoostItemType type);
    static void SetBoostItemCount(BoostItemType type, int value);
    static int GetGachaItemCount(View itemId);
    static void SetGachaItemCount(View itemId, int value);
    static void AddGachaItemCount(View itemId, int amount);

    // Counters, and the days on which the daily ones were last reset
    static int GetNumberAdAccumulateReward();
    static void SetNumberAdAccumulateReward(int value);
    static int GetNumberTimeReceiveAdAccumulateReward();
    static void SetNumberTimeReceiveAdAccumulateReward(int value);
    static engine::DateTime GetLastAdAccumulateDate();
    static void SetLastAdAccumulateDate(View date);
    static int GetNumTimeGetMoreCoinByAdsInDay();
    static void SetNumTimeGetMoreCoinByAdsInDay(int value);
    static engine::DateTime GetLastGetMoreCoinDate();
    static void SetLastGetMoreCoinDate(View date);
    static int GetNumberTimePlayGame(); ///< runs of the program that reached the home screen
    static void SetNumberTimePlayGame(int value);
    static void IncreaseNumberTimePlayGame();
    static int GetNumberTimePlaySong();
    static void SetNumberTimePlaySong(int value);
    static void IncreaseNumberTimePlaySong();
    static std::string GetLastTimeOutGame(); ///< when the player left through a banner
    static void SetLastTimeOutGame(View time);
    static std::string GetLastTimeShowRateGame();
    static void SetLastTimeShowRateGame(View time);
    static bool IsLatencyDialogShown();
    static void SetLatencyDialogShown(int value);

    // Music player, colours of notes, the gun
    static bool IsPlayRandomMusic();
    static void SetPlayRandomMusic(int value);
    static int GetPlayRepeatMusicType(); ///< 0 no repeat, 1 the song, 2 the list
    static void SetPlayRepeatMusicType(int value);
    static int GetNoteColorSlot(View noteThemeId);
    static void SetNoteColorSlot(View noteThemeId, int value);
    /// The colour key is the theme's id, "_" and the lane. Slot -1 is the one chosen for the theme.
    static engine::Color GetNoteColor(View colorKey, int slot);
    static void SetNoteColor(View colorKey, engine::Color color, int slot);
    static std::string GetCurrentGunId();
    static void SetCurrentGunId(View id);

    // Downloads, the country, the version
    static std::string GetSongDataUrlDownloaded();
    static void SetSongDataUrlDownloaded(View url);
    static std::string GetSongDataAdsUrlDownloaded();
    static void SetSongDataAdsUrlDownloaded(View url);
    static std::string GetCountryCode();
    static void SetCountryCode(View code);
    static bool IsSameAppVersionAsLastRun(); ///< remembers the present one

    // Answers of servers, and what they accepted last
    static std::string GetPlayerPPList();
    static void SetPlayerPPList(View json);
    static std::string GetTotalPPLeaderboardCache();
    static void SetTotalPPLeaderboardCache(View json);
    static std::string GetSongPPLeaderboardCache(View boardKey);
    static void SetSongPPLeaderboardCache(View boardKey, View json);
    static int GetTotalPPAllTimeCloud();
    static void SetTotalPPAllTimeCloud(int value);
    static int GetMaxPPOfSongCloud();
    static void SetMaxPPOfSongCloud(int value);
    static std::string GetFavoriteSongCloud();
    static void SetFavoriteSongCloud(View songId);
    static bool IsPlayerStatisticsFromPPInfoDone();
    static void SetPlayerStatisticsFromPPInfoDone(int value);

    // For testers
    static void SetDebugOffsetTime(View ticks);
    static int64_t GetDebugOffsetTicks();

    // This run only
    static inline std::atomic<bool> isDebugMode = false; ///< other threads ask before they log
    static inline bool isFirstHomeVisit = true;
    static inline bool isFirstRunTutorial = false; ///< the very first start went straight into the tutorial song
    static inline bool isFreeRevivalOffered = false;
    static inline bool isLoginBonusShown = false;
    static const StoredTextValue currentGunId; ///< with which songs are shot
};

} // namespace rvx
