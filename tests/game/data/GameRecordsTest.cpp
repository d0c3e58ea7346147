/*
 * Tests the records kept in the stored settings: recently unlocked songs, song information and a
 * log of bought coins, the last two as JSON. It also fixes the forms of the keys for several game
 * modes.
 */
#include "game/data/GameRecords.h"

#include "engine/base/Settings.h"
#include "tests/engine/base/TestFolder.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace rvx;
using testing::ElementsAre;

TEST(GameRecords, RemembersTheLastTwoUnlockedSongs)
{
    TestFolder folder;
    struct Case {
        const char *stored, *id, *expected;
    };
    // From two entries on, each new song pushes out the oldest one. A longer stored list keeps its
    // length: "a,b,c" and d give three songs. Repeated songs are kept twice.
    for (Case c : {Case{"", "a", "a"}, Case{"a", "a", "a,a"}, Case{"a,b", "c", "b,c"}, Case{"a,b,c", "d", "b,c,d"}}) {
        GameRecords::setListLastSongsUnlock(c.stored);
        GameRecords::setLastSongsUnlock(c.id);
        EXPECT_EQ(StoredSettings().GetText("last_songs_unlock"), c.expected);
    }
    EXPECT_THAT(GameRecords::getListLastSongsUnlock(), ElementsAre("b", "c", "d"));
    GameRecords::countTotalNumberSongUnlock();
    // Counting has already written the settings out, so the reopened ones must contain the new
    // number.
    EXPECT_FALSE(StoredSettings().IsDirty());
    ReopenStoredSettings();
    EXPECT_EQ(StoredSettings().GetInt("total_number_song_unlock"), 1);
}

TEST(GameRecords, MakesTheKeysOfTheModes)
{
    EXPECT_EQ(GameRecords::MakeKeyForTwoJivlerMode("x"), "x-2jivler");
    EXPECT_EQ(GameRecords::MakeKeyForBrindleMode("x"), "-2jivlerx");
    EXPECT_EQ(GameRecords::MakeKeyForShottingGameMode("x"), "shotting-x");
    EXPECT_EQ(GameRecords::MakeKeyForCharacterTestMode("x", "v"), "ctest-v-x");
    // An empty variant still leaves both of its dashes.
    EXPECT_EQ(GameRecords::MakeKeyForCharacterTestMode("x", ""), "ctest--x");
}

TEST(GameRecords, KeepsRecordsAsJson)
{
    TestFolder folder;
    EXPECT_EQ(GameRecords::getSongInfo("none").GetKind(), Json::Kind::Absent);
    // Text that breaks off counts as no information instead of causing an error.
    GameRecords::setSongInfo("damaged", "{\"title\":");
    EXPECT_FALSE(GameRecords::getSongInfo("damaged"));
    GameRecords::setSongInfo("street", R"({"title":"Wick"})");
    EXPECT_EQ(GameRecords::getSongInfo("street")["title"].AsText(), "Wick");

    GameRecords::logBuyCoin("small", 100, 150, "t1");
    GameRecords::logBuyCoin("big", 900, 1050, "t2");
    // Entries are appended, so the second purchase has index 1. The order of the fields is fixed
    // too.
    EXPECT_EQ(GameRecords::getLogBuyCoinData()[1].Write(),
              R"({"pack_id":"big","coin_add":900,"player_coin":1050,"transaction_id":"t2"})");
    GameRecords::clearLogBuyCoinData();
    // Clearing removes the entry itself rather than storing an empty list.
    EXPECT_FALSE(StoredSettings().Has("log_buy_coin_data"));
}
