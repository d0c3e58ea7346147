/// The player's progress, belongings and caches, which are kept in the stored settings. Only the flags of the current
/// run are kept in memory. Setters of flags take 1 or 0. A date that can't be parsed is returned as the smallest date,
/// so that it lies in the past.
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

    // Songs. Unlocks and counts that older versions stored with other keys are read, too.
    /// Returns true if the song is unlocked. `Song` is rvx::Song, which lies in a higher folder. Songs that only cost
    /// advertisements are unlocked while the configured number of advertisements is 0.
    template<class Song> static bool IsSongUnlocked(GameMode mode, const Song& song)
    {
        return IsSongUnlocked(mode, song.id, int(song.unlockType));
    }
    static bool IsSongUnlocked(GameMode mode, View songId, int unlockType);
    static bool IsSongIdUnlocked(GameMode mode, View songId);
    static void SetSongUnlocked(GameMode mode, View songId, int value);
    static int GetSongAdsUnlock(GameMode mode, View songId); ///< advertisements watched to unlock it
    static void SetSongAdsUnlock(GameMode mode, View songId, int value);
    static bool IsCharacterTestSongUnlocked(View songId, View characterId);
    static void SetCharacterTestSongUnlocked(View songId, View characterId, int value);
    static int GetCharacterTestSongAdsUnlock(View songId, View characterId);
    static void SetCharacterTestSongAdsUnlock(View songId, View characterId, int value);
    static bool IsFavoriteSong(View songId); ///< the same in all lists of songs
    static void SetFavoriteSong(View songId, int value);
    static bool IsSongOptionUnlocked(GameMode mode, View songId);
    static void SetSongOptionUnlocked(GameMode mode, View songId, int value);
    static std::string GetLastLevel(GameMode mode); ///< the song that was started last
    static void SetLastLevel(GameMode mode, View songId);
    static std::vector<std::string> GetRecordedList(View songId);
    static void SetRecordedList(View songId, const std::vector<std::string>& ids);

    // Scores. `scoreKey` is a song's id, "mode-story", or "week-" and a week's id. In an event, the keys "mode-story"
    // and "week-..." begin with the event's id.
    static int GetHighScore(GameMode mode, View scoreKey);
    /// Returns true if the song has a best score in any mode.
    static bool WasSung(View songId);
    static bool TrySetHighScore(GameMode mode, View scoreKey, int score); ///< returns true if it is a new best score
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
    static int GetModPinStatus(GameMode mode, View modId); ///< 0: not pinned, else its position among the pinned mods
    static void SetModPinStatus(GameMode mode, View modId, int value);
    static int GetModPinnedIndex(GameMode mode); ///< the last position that was assigned
    static void SetModPinnedIndex(GameMode mode, int value);

    // Characters and collections. `prefix` is that of the collection: "", "GF-", "OP-", "NOTE-", "healthbar-" ...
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

    // Coins and items. The balance isn't checked here, so it can become negative.
    static int GetPlayerCoin();
    static void SetPlayerCoin(int value);
    static void AddPlayerCoin(int amount);
    static void SubtractPlayerCoin(int amount);
    static int GetBoostItemCount(BoostItemType type);
    static void SetBoostItemCount(BoostItemType type, int value);
    static int GetGachaItemCount(View itemId);
    static void SetGachaItemCount(View itemId, int value);
    static void AddGachaItemCount(View itemId, int amount);

    // Counters, and the days on which the daily counters were last reset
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
    static std::string GetLastTimeOutGame(); ///< when the player left the game by clicking a banner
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
    /// `colorKey` is the theme's id, "_" and the lane. Slot -1 means the slot that is selected for the theme.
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
    static bool IsSameAppVersionAsLastRun(); ///< also stores the current version

    // Answers of servers, and the values that servers have accepted last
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
    static inline std::atomic<bool> isDebugMode = false; ///< other threads read it before they log
    static inline bool isFirstHomeVisit = true;
    static inline bool isFirstRunTutorial = false; ///< the first run of the program started with the tutorial song
    static inline bool isFreeRevivalOffered = false;
    static inline bool isLoginBonusShown = false;
    static const StoredTextValue currentGunId; ///< the gun of the shooting mode
};

} // namespace rvx
