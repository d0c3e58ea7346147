/*
 * Tests what is stored about a player: under which keys, with which defaults and within which
 * limits. Tables pair literal keys with a setter and a getter, and the raw settings are checked
 * between the two calls, so an error that both share is still found. Other tests write raw entries
 * first, to show how older keys, damaged values and numbers out of range are read. The last ones
 * check that changes outlive a killed process and that frequent reads allocate no memory.
 */
#include "game/data/PlayerDataPrefs.h"

#include "game/data/AchievementProgressStore.h"
#include "game/data/GameConfig.h"
#include "tests/Allocations.h"
#include "tests/engine/base/TestFolder.h"

#include <csignal>
#include <functional>
#include <gtest/gtest.h>
#include <limits>
#include <sys/wait.h>
#include <unistd.h>

using namespace rvx;
using P = PlayerDataPrefs;

namespace {

struct PlayerData : testing::Test {
    // Stands before settings because members are initialized in this order: the folder has to be
    // in place before the stored settings are asked for.
    TestFolder folder;
    engine::Settings& settings = engine::StoredSettings();
};

/// The files of players contain these keys, so none of them may change.
TEST_F(PlayerData, KeysOfNumbers)
{
    // Being constexpr, it can be used in the lambdas below without a capture.
    constexpr GameMode mode = GameMode::StoryModeNoteUp;
    struct Row {
        const char* key;
        std::function<void(int)> set;
        std::function<int()> get;
    };
    // The keys are written out in full instead of being built from the mode, so a renamed enum
    // value fails here too.
    const Row rows[] = {
        {"unlock_song_StoryModeNoteUp_s", [](int v) { P::SetSongUnlocked(mode, "s", v); },
         [] { return int(P::IsSongUnlocked(mode, "s", 2)); }},
        {"unlock_song_CharacterTest_c_s", [](int v) { P::SetCharacterTestSongUnlocked("s", "c", v); },
         [] { return int(P::IsCharacterTestSongUnlocked("s", "c")); }},
        {"ads_song_StoryModeNoteUp_s", [](int v) { P::SetSongAdsUnlock(mode, "s", v); },
         [] { return P::GetSongAdsUnlock(mode, "s"); }},
        {"ads_song_CharacterTest_c_s", [](int v) { P::SetCharacterTestSongAdsUnlock("s", "c", v); },
         [] { return P::GetCharacterTestSongAdsUnlock("s", "c"); }},
        {"high_score_StoryModeNoteUp_s", [](int v) { P::TrySetHighScore(mode, "s", v); },
         [] { return P::GetHighScore(mode, "s"); }},
        {"post_high_score_StoryModeNoteUp_s", [](int v) { P::SetPostedHighScore(mode, "s", v); },
         [] { return int(P::IsHighScorePosted(mode, "s", 1)); }},
        {"Rating_StoryModeNoteUp_s_hell", [](int v) { P::TrySetRating("s", Difficulty::hell, v, mode); },
         [] { return P::GetRating("s", Difficulty::hell, mode); }},
        {"WeekUnlock-w-StoryModeNoteUp", [](int v) { P::SetWeekUnlocked(mode, "w", v); },
         [] { return int(P::IsWeekUnlocked(mode, "w")); }},
        {"WeekComplete-w-StoryModeNoteUp", [](int v) { P::SetWeekComplete(mode, "w", v); },
         [] { return int(P::IsWeekComplete(mode, "w")); }},
        {"favorite_song_FreePlay_s", [](int v) { P::SetFavoriteSong("s", v); },
         [] { return int(P::IsFavoriteSong("s")); }},
        {"ModPinStatus_StoryModeNoteUp_m", [](int v) { P::SetModPinStatus(mode, "m", v); },
         [] { return P::GetModPinStatus(mode, "m"); }},
        {"ModPinnedIndex_StoryModeNoteUp", [](int v) { P::SetModPinnedIndex(mode, v); },
         [] { return P::GetModPinnedIndex(mode); }},
        {"unlock_char_c", [](int v) { P::SetCharacterUnlocked("c", v); },
         [] { return int(P::IsCharacterUnlocked("c")); }},
        {"GF-UnlockCharacterc", [](int v) { P::SetUnlockFlag("GF-", "c", v); },
         [] { return int(P::IsUnlockFlagSet("GF-", "c")); }},
        {"login-day-b", [](int v) { P::SetLoginDay("b", v); }, [] { return P::GetLoginDay("b"); }},
        {"login-bonus-claimed-reward-b-12", [](int v) { P::SetLoginBonusRewardClaimed("b", 12, v); },
         [] { return int(P::IsLoginBonusRewardClaimed("b", 12)); }},
        {"EventRewardReceived-e-w", [](int v) { P::SetEventRewardReceived("e", "w", v); },
         [] { return int(P::IsEventRewardReceived("e", "w")); }},
        {"num_DuzorAvoz", [](int v) { P::SetBoostItemCount(BoostItemType::DuzorAvoz, v); },
         [] { return P::GetBoostItemCount(BoostItemType::DuzorAvoz); }},
        {"gachaItem_i", [](int v) { P::AddGachaItemCount("i", v); }, [] { return P::GetGachaItemCount("i"); }},
        {"NumberAdAccumulateReward", P::SetNumberAdAccumulateReward, P::GetNumberAdAccumulateReward},
        {"NumberTimeReceiveAdAccumulateReward", P::SetNumberTimeReceiveAdAccumulateReward,
         P::GetNumberTimeReceiveAdAccumulateReward},
        {"NumTimeGetMoreCoinByAdsInDay", P::SetNumTimeGetMoreCoinByAdsInDay, P::GetNumTimeGetMoreCoinByAdsInDay},
        {"number_time_play_game", [](int) { P::IncreaseNumberTimePlayGame(); }, P::GetNumberTimePlayGame},
        {"number_time_play_song", [](int) { P::IncreaseNumberTimePlaySong(); }, P::GetNumberTimePlaySong},
        {"is-show-dialog-adjust-latency-audio", P::SetLatencyDialogShown, P::IsLatencyDialogShown},
        {"IsPlayRandomMusic", P::SetPlayRandomMusic, P::IsPlayRandomMusic},
        {"NOTE-Color-Slot-n", [](int v) { P::SetNoteColorSlot("n", v); }, [] { return P::GetNoteColorSlot("n"); }},
        {"ToTalPPAllTimeCloudPlayerInfo1", P::SetTotalPPAllTimeCloud, P::GetTotalPPAllTimeCloud},
        {"MaxPPOfSongCloudPlayerInfo1", P::SetMaxPPOfSongCloud, P::GetMaxPPOfSongCloud},
        {"IsGetDataPlayerStatisticsFromPPInfo", P::SetPlayerStatisticsFromPPInfoDone,
         P::IsPlayerStatisticsFromPPInfoDone},
    };
    // While this is 0, songs unlocked by advertisements count as open, and a getter that looks at
    // it would not start at 0.
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 1;
    for (const Row& row : rows) {
        EXPECT_EQ(row.get(), 0) << row.key;
        // 1 suits every kind of row: it sets a flag, beats a missing score or rating, and is what
        // a counter reaches after one increase from 0.
        row.set(1);
        EXPECT_EQ(settings.GetInt(row.key), 1) << row.key;
        EXPECT_EQ(row.get(), 1) << row.key;
    }
    // The number outlives the fixture, and the test of the defaults relies on 0.
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 0;
}

TEST_F(PlayerData, ASongHasOneHeartAlsoFromEarlierVersions)
{
    // A heart stored under the key of another mode counts as well, although SetFavoriteSong writes
    // the FreePlay key.
    settings.SetInt("favorite_song_FreePlayLandscape_s", 1);
    EXPECT_TRUE(P::IsFavoriteSong("s"));
    // Taking the heart away has to prevail over the older entry, or the song would stay a
    // favourite for good.
    P::SetFavoriteSong("s", 0);
    EXPECT_FALSE(P::IsFavoriteSong("s"));
    P::SetFavoriteSong("s", 1);
    EXPECT_TRUE(P::IsFavoriteSong("s"));
}

TEST_F(PlayerData, KeysOfTexts)
{
    struct Row {
        const char* key;
        std::function<void(std::string_view)> set;
        std::function<std::string()> get;
    };
    const Row rows[] = {
        {"last-level-FreePlay", [](auto v) { P::SetLastLevel(GameMode::FreePlay, v); },
         [] { return P::GetLastLevel(GameMode::FreePlay); }},
        {"last_time_out_game", P::SetLastTimeOutGame, P::GetLastTimeOutGame},
        {"last_time_show_rate_game", P::SetLastTimeShowRateGame, P::GetLastTimeShowRateGame},
        {"current_gun_id", P::SetCurrentGunId, P::GetCurrentGunId},
        {"SongDataUrlDownloaded", P::SetSongDataUrlDownloaded, P::GetSongDataUrlDownloaded},
        {"SongDataAdsUrlDownloaded", P::SetSongDataAdsUrlDownloaded, P::GetSongDataAdsUrlDownloaded},
        {"country_code", P::SetCountryCode, P::GetCountryCode},
        {"listPlayerPP_pp10", P::SetPlayerPPList, P::GetPlayerPPList},
        {"ListTotalPPCached_pp10", P::SetTotalPPLeaderboardCache, P::GetTotalPPLeaderboardCache},
        {"ListSongPPCached_b", [](auto v) { P::SetSongPPLeaderboardCache("b", v); },
         [] { return P::GetSongPPLeaderboardCache("b"); }},
        {"FavoriteSongCloudPlayerInfo1", P::SetFavoriteSongCloud, P::GetFavoriteSongCloud},
    };
    for (const Row& row : rows) {
        // This is neither a date nor JSON, so the test also shows that these functions pass the
        // text on without reading it.
        row.set("some text");
        EXPECT_EQ(settings.GetText(row.key), "some text") << row.key;
        EXPECT_EQ(row.get(), "some text") << row.key;
    }
}

TEST_F(PlayerData, DefaultsOfANewPlayer)
{
    // The same 100 and gun-1 that GameConfigTest expects as the configured defaults.
    EXPECT_EQ(P::GetPlayerCoin(), 100);
    EXPECT_EQ(P::GetPlayRepeatMusicType(), 2);
    EXPECT_EQ(P::GetCurrentGunId(), "gun-1");
    EXPECT_TRUE(P::IsSongOptionUnlocked(GameMode::FreePlay, "s"));
    // A date that was never stored reads as a default DateTime, so callers get no separate sign
    // that it is missing.
    EXPECT_EQ(P::GetLastLoginDate(), engine::DateTime());
    // Songs that are unlocked by advertisements are open while the configured number of advertisements is 0.
    EXPECT_TRUE(P::IsSongUnlocked(GameMode::FreePlay, "s", 1));
    EXPECT_TRUE(P::IsSongIdUnlocked(GameMode::FreePlay, "s"));
    // With 2 the number of advertisements doesn't matter: without a stored entry the song stays
    // locked.
    EXPECT_FALSE(P::IsSongUnlocked(GameMode::FreePlay, "s", 2));
}

TEST_F(PlayerData, OldFormsOfKeysAreRead)
{
    struct Row {
        GameMode mode;
        const char *unlock, *score;
    };
    // The two old keys of a mode can differ in form. TwoJivler has its mark after the song for
    // unlocking but before it for the score, and CharacterTest has two dashes in one and a single
    // dash in the other.
    const Row rows[] = {
        {GameMode::FreePlay, "unlock_song_x", "high_score_x"},
        {GameMode::BrindleFreePlay, "unlock_song_-2jivlerx", "high_score_-2jivlerx"},
        {GameMode::FreePlayShottingGame, "unlock_song_shotting-x", "high_score_shotting-x"},
        {GameMode::CharacterTest, "unlock_song_ctest--x", "high_score_ctest-x"},
        {GameMode::StoryModeNoteUp, "unlock_song_x", "high_score_note-upx"},
        {GameMode::TwoJivler, "unlock_song_x-2jivler", "high_score_-2jivlerx"},
    };
    for (const Row& row : rows) {
        // Some rows share a key: unlock_song_x belongs to FreePlay and to StoryModeNoteUp, so an
        // entry left from the first would unlock the song for the second.
        settings.EraseAll();
        // The 2 matters here. With 1 the song would be open without an entry, and the old key
        // would prove nothing.
        EXPECT_FALSE(P::IsSongUnlocked(row.mode, "x", 2)) << row.unlock;
        settings.SetInt(row.unlock, 1);
        EXPECT_TRUE(P::IsSongUnlocked(row.mode, "x", 2)) << row.unlock;
        settings.SetInt(row.score, 50);
        // The old score is the one to beat: 50 against 50 is refused, and 51 is accepted. The new
        // score goes to the current key, which is then preferred to the old one still holding 50.
        EXPECT_FALSE(P::TrySetHighScore(row.mode, "x", 50)) << row.score;
        EXPECT_TRUE(P::TrySetHighScore(row.mode, "x", 51)) << row.score;
        EXPECT_EQ(settings.GetInt(row.score), 50) << "old keys must not be written";
        EXPECT_EQ(P::GetHighScore(row.mode, "x"), 51);
    }
    // The old key for advertisements contains the character too, between the mark and the song.
    settings.SetInt("ads_song_ctest-bf-x", 3);
    EXPECT_EQ(P::GetCharacterTestSongAdsUnlock("x", "bf"), 3);
}

TEST_F(PlayerData, OnlyBetterRatingsAreKept)
{
    auto rate = [](int rating) { return P::TrySetRating("s", Difficulty::easy, rating, GameMode::FreePlay); };
    // A first rating of 0 is accepted, since nothing is stored yet. After that a rating has to be
    // higher than the stored one; an equal one is refused.
    EXPECT_TRUE(rate(0));
    EXPECT_TRUE(rate(4));
    EXPECT_FALSE(rate(4));
    EXPECT_FALSE(rate(2));
    EXPECT_EQ(P::GetRating("s", Difficulty::easy, GameMode::FreePlay), 4);
}

TEST_F(PlayerData, CoinsAreSpentWithoutACheck)
{
    P::AddPlayerCoin(5);
    // A new player has 100 coins, so this gives 100 + 5 - 200 = -95. Callers have to check the
    // balance themselves before they spend.
    P::SubtractPlayerCoin(200);
    EXPECT_EQ(P::GetPlayerCoin(), -95);
}

/// A file that was changed by hand may contain such values.
TEST_F(PlayerData, CountersStayWithinTheirRange)
{
    constexpr int Most = std::numeric_limits<int>::max(), Least = std::numeric_limits<int>::min();
    // One below the limit, plus 5, would overflow an int. The sum has to stop at the limit, and
    // the subtraction below likewise at the lower one.
    P::SetPlayerCoin(Most - 1);
    P::AddPlayerCoin(5);
    EXPECT_EQ(P::GetPlayerCoin(), Most);
    P::SetPlayerCoin(Least + 1);
    P::SubtractPlayerCoin(5);
    EXPECT_EQ(P::GetPlayerCoin(), Least);
    const std::pair<const char*, std::function<int()>> counters[] = {
        {"num_Health", [] { return P::GetBoostItemCount(BoostItemType::Health); }},
        {"login-day-b", [] { return P::GetLoginDay("b"); }},
        {"ads_song_FreePlay_s", [] { return P::GetSongAdsUnlock(GameMode::FreePlay, "s"); }},
        {"AchievementCounterKey_a", [] { return AchievementProgressStore().GetCounter("a"); }},
    };
    for (const auto& [key, count] : counters) {
        // Goes past the setters, so it is the getter that must bring the value into range.
        settings.SetInt(key, Most);
        // The limit may not be too low either: more than a million has to remain possible.
        EXPECT_GT(count(), 1'000'000) << key;
        EXPECT_LT(count(), Most / 2) << key << ": the sum of two such values would overflow";
    }
}

TEST_F(PlayerData, ListsOfRecordings)
{
    EXPECT_TRUE(P::GetRecordedList("s").empty());
    // Empty names are dropped when a list is written, but not when it is read: the stored "a,,b"
    // below gives three names, the middle one empty.
    P::SetRecordedList("s", {"a", "", "b"});
    EXPECT_EQ(settings.GetText("ListRecorded_s"), "a,b");
    settings.SetText("ListRecorded_s", "a,,b");
    EXPECT_EQ(P::GetRecordedList("s"), (std::vector<std::string>{"a", "", "b"}));
}

TEST_F(PlayerData, ColoursOfNotesHaveSlots)
{
    engine::Color red{1, 0, 0.25f, 0.5f};
    P::SetNoteColor("my_theme_2", red, 3);
    // Each channel has its own entry, and a slot other than 0 is added to the name: my_theme_2 in
    // slot 3 becomes my_theme_2_3.
    EXPECT_EQ(settings.GetFloat("NOTE-Color-B-my_theme_2_3"), 0.25f);
    // The colour is stored in slot 3, but that slot isn't chosen yet, so the answer is white.
    EXPECT_EQ(P::GetNoteColor("my_theme_2", -1), (engine::Color{1, 1, 1, 1}));
    // The slot is chosen for the whole theme: my_theme_2 takes it from my_theme, the name without
    // its last part. The colour then comes back with alpha 1, although 0.5 was passed in.
    P::SetNoteColorSlot("my_theme", 3);
    EXPECT_EQ(P::GetNoteColor("my_theme_2", -1), (engine::Color{1, 0, 0.25f, 1}));
    P::SetNoteColor("_x", red, 0);
    // Slot 0 adds nothing to the key.
    EXPECT_EQ(settings.GetFloat("NOTE-Color-R-_x"), 1);
    P::SetNoteColorSlot("_x", 1);
    // Slot 0 of _x holds the red and slot 1 nothing. White therefore shows that slot 1 was found
    // under the full name _x, and that the leading underscore didn't split it.
    EXPECT_EQ(P::GetNoteColor("_x", -1), (engine::Color{1, 1, 1, 1}));
}

TEST_F(PlayerData, DamagedValuesCountAsMissing)
{
    // A text where a number belongs gives the default of 100, not 0.
    settings.SetText("PlayerCoin", "many");
    EXPECT_EQ(P::GetPlayerCoin(), 100);
    settings.SetText("debug-offset-time", "soon");
    EXPECT_EQ(P::GetDebugOffsetTicks(), 0);
    // There is no month 31, so this counts as no date.
    settings.SetText("lastTimeGetMoreCoin", "31.31.2024");
    EXPECT_EQ(P::GetLastGetMoreCoinDate(), engine::DateTime());
    // The month comes first in stored dates; 30 could not be one.
    settings.SetText("last-time-login", "06/30/2024");
    EXPECT_EQ(P::GetLastLoginDate().Split().month, 6);
}

TEST_F(PlayerData, AnswersTooLongForAnyScreenAreNotKept)
{
    P::SetTotalPPLeaderboardCache("{}");
    EXPECT_EQ(P::GetTotalPPLeaderboardCache(), "{}");
    // 2 << 20 is 2,097,152 characters, too many to be kept. The older answer goes as well, so the
    // cache is empty rather than out of date.
    P::SetTotalPPLeaderboardCache(std::string(2 << 20, ' '));
    EXPECT_EQ(P::GetTotalPPLeaderboardCache(), "") << "the answer before it must be removed too";
}

TEST_F(PlayerData, TheVersionIsNewOnce)
{
    // Asking also remembers the current version, so the same question gets another answer the
    // second time. A caller that needs the answer twice has to keep it.
    EXPECT_FALSE(P::IsSameAppVersionAsLastRun());
    EXPECT_TRUE(P::IsSameAppVersionAsLastRun());
}

TEST_F(PlayerData, ProgressSurvivesAKill)
{
    // The child gets its own copy of the memory, so the parent can learn of its changes only
    // through the file.
    pid_t child = fork();
    if (child == 0) {
        P::AddPlayerCoin(20);
        P::TrySetHighScore(GameMode::FreePlay, "s", 700);
        // SIGKILL can't be caught, so no destructor or exit handler gets a chance to save. What
        // survives was written by the setters themselves.
        kill(getpid(), SIGKILL);
    }
    int status = 0;
    ASSERT_EQ(waitpid(child, &status, 0), child);
    // Makes sure that the child was really killed and didn't end in the normal way.
    ASSERT_TRUE(WIFSIGNALED(status));
    // The parent still has the settings from before the fork and must read the file again to see
    // 700 points and 100 + 20 coins.
    engine::ReopenStoredSettings();
    EXPECT_EQ(P::GetHighScore(GameMode::FreePlay, "s"), 700);
    EXPECT_EQ(P::GetPlayerCoin(), 120);
}

TEST_F(PlayerData, ReadsNeedNoMemory)
{
    // The long name makes a key that wouldn't fit into the small buffer inside a std::string, so
    // building one would show up as an allocation.
    P::SetSongUnlocked(GameMode::FreePlayNoteUpLandscape, "a-song-with-quite-a-long-name", 1);
    // Counted after the write, because storing an entry may allocate.
    size_t before = AllocationCount();
    int found = 0;
    for (int i = 0; i < 1000; i++)
        found += P::IsSongUnlocked(GameMode::FreePlayNoteUpLandscape, "a-song-with-quite-a-long-name", 2) +
                 P::GetHighScore(GameMode::StoryMode, "week-7") + P::IsWeekUnlocked(GameMode::StoryMode, "7");
    EXPECT_EQ(AllocationCount(), before);
    // Only the unlocked song adds 1 per round; the score and the week are missing and give 0. So
    // reading missing entries is covered by the count of allocations too.
    EXPECT_EQ(found, 1000);
}

} // namespace
