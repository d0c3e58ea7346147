/*
 * Checks the values that the game keeps in its stored settings, and the keys made for songs in
 * special modes. The storing tests work in a folder of their own, so they start without values
 * from earlier runs. Lists are kept as text with commas, records and the purchase log as JSON.
 */
#include "game/core/GameStatic.h"

#include "engine/base/Settings.h"
#include "tests/engine/base/TestFolder.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace rvx;
using testing::ElementsAre;

TEST(GameStatic, RemembersTheLastTwoUnlockedSongs)
{
    TestFolder folder;
    struct Case {
        const char *stored, *id, *expected;
    };
    // The new id goes to the end, and the first one is dropped if there were two or more. So one
    // grows to two, two stay two, and a stored three stay three. Equal ids aren't merged.
    for (Case c : {Case{"", "a", "a"}, Case{"a", "a", "a,a"}, Case{"a,b", "c", "b,c"}, Case{"a,b,c", "d", "b,c,d"}}) {
        GameStatic::setListLastSongsUnlock(c.stored);
        GameStatic::setLastSongsUnlock(c.id);
        EXPECT_EQ(StoredSettings().GetText("last_songs_unlock"), c.expected);
    }
    EXPECT_THAT(GameStatic::getListLastSongsUnlock(), ElementsAre("b", "c", "d"));
    GameStatic::countTotalNumberSongUnlock();
    // The count was already written, and reopening proves it by reading the file again.
    EXPECT_FALSE(StoredSettings().IsDirty());
    ReopenStoredSettings();
    EXPECT_EQ(StoredSettings().GetInt("total_number_song_unlock"), 1);
}

TEST(GameStatic, MakesTheKeysOfTheModes)
{
    EXPECT_EQ(GameStatic::MakeKeyForTwoJivlerMode("x"), "x-2jivler");
    EXPECT_EQ(GameStatic::MakeKeyForBrindleMode("x"), "-2jivlerx");
    EXPECT_EQ(GameStatic::MakeKeyForShottingGameMode("x"), "shotting-x");
    EXPECT_EQ(GameStatic::MakeKeyForCharacterTestMode("x", "v"), "ctest-v-x");
    // An empty variant keeps its dash, so the key has two in a row.
    EXPECT_EQ(GameStatic::MakeKeyForCharacterTestMode("x", ""), "ctest--x");
}

TEST(GameStatic, KeepsRecordsAsJson)
{
    TestFolder folder;
    EXPECT_EQ(GameStatic::getSongInfo("none").GetKind(), Json::Kind::Absent);
    GameStatic::setSongInfo("damaged", "{\"title\":");
    // Broken text can be stored, but reading it gives a value that counts as false, and no
    // exception.
    EXPECT_FALSE(GameStatic::getSongInfo("damaged"));
    GameStatic::setSongInfo("street", R"({"title":"Wick"})");
    EXPECT_EQ(GameStatic::getSongInfo("street")["title"].AsText(), "Wick");

    GameStatic::logBuyCoin("small", 100, 150, "t1");
    GameStatic::logBuyCoin("big", 900, 1050, "t2");
    // Purchases stay in the order they were logged. The comparison is by text, so the order of the
    // fields counts too.
    EXPECT_EQ(GameStatic::getLogBuyCoinData()[1].Write(),
              R"({"pack_id":"big","coin_add":900,"player_coin":1050,"transaction_id":"t2"})");
    GameStatic::clearLogBuyCoinData();
    // Clearing removes the key itself and doesn't leave an empty list.
    EXPECT_FALSE(StoredSettings().Has("log_buy_coin_data"));
}
