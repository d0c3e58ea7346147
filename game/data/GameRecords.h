/// Stored values about songs, advertisements and purchases. Works without a scene.
#pragma once

#include "engine/base/Json.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class GameRecords {
public:
    using View = std::string_view;

    static constexpr View PREFIX_TWO_JIVLER = "-2jivler";
    static constexpr View PREFIX_SHOTTING_GAME = "shotting-";
    static constexpr View PREFIX_CHARACTER_TEST = "ctest-";
    static constexpr View PREFIX_NOTE_UP = "note-up";

    /// A button is blinking. Clicks on other blinking buttons do nothing meanwhile.
    static inline bool IsButtonBlinking = false;

    // Unlocked songs: their total number, and the ids of the last ones, oldest first
    static int getTotalNumberSongUnlock();
    static void setTotalNumberSongUnlock(int value);
    static void countTotalNumberSongUnlock();
    static std::vector<std::string> getListLastSongsUnlock();
    static void setListLastSongsUnlock(View songIds); ///< separated by ","
    static void setLastSongsUnlock(View songId);

    static int getHighScoreStar(View songId);
    static bool isRemoveAds();
    static void setRemoveAdsFlag(int value);
    static void setSongInfo(View songId, View json);
    static engine::Json getSongInfo(View songId); ///< an absent value if there is none

    // Keys of songs in modes that have their own progress
    static std::string MakeKeyForTwoJivlerMode(View songId);
    static std::string MakeKeyForBrindleMode(View songId);
    static std::string MakeKeyForShottingGameMode(View songId);
    static std::string MakeKeyForCharacterTestMode(View songId, View variant);

    static std::vector<std::string> getListSongsExtra();
    static void setListSongsExtra(View songIds);
    static void addSongExtra(View songId);
    static void SetRecentAddNewSongsFlag(int value);
    static bool isSetupStatusListSong(int version);
    static void setupStatusListSong(int version);
    static bool isBanned();
    static void setBannedStatus(int value);
    static std::string getSongName(View songId);
    static void setSongName(View songId, View name);
    static std::string getSingerName(View songId);
    static void setSingerName(View songId, View name);
    static bool isClickAdsID(int number);
    static void setClickAdsID(int number, int value);
    static engine::Json getLogBuyCoinData();
    static void logBuyCoin(View packId, int coinsAdded, int playerCoins, View transactionId);
    static void clearLogBuyCoinData();
};

} // namespace rvx
