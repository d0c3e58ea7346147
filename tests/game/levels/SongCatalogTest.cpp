/*
 * These tests build short song lists and check what the catalogue makes of them. Make takes
 * entries such as "a:w0", an id and a week, and the results are compared as ids in a row.
 * PrepareListSong sorts and numbers the songs, sets prices and marks new ones, while SetGameMode
 * picks the songs of a mode into listSong; listAllSongs keeps the whole catalogue. Settings that
 * shape a list have to be in place before it is prepared.
 */
#include "game/levels/SongCatalog.h"

#include "engine/scene/Resources.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/WebSongs.h"
#include "game/levels/WeekStage.h"
#include "game/levels/Weeks.h"
#include "tests/game/levels/TestLevels.h"

#include <algorithm>

using namespace engine;
using namespace rvx;
using namespace test;

using Catalog = LevelTest;

// The configured order names y, an empty entry, an unknown group and x. The two in the middle are
// passed over, so y_1 comes first, then x_1 and x_2 as they were made, then the songs without a
// configured group. Weeks are numbered in the new order: w2 becomes 0, w1 becomes 1, w3 becomes 2,
// and a and b share 3.
TEST_F(Catalog, ConfiguredGroupsComeFirst)
{
    Set(GameConfig::LIST_MOD_ID_SORTED, "y,,nobody,x");
    Make({"a:w0", "x_1:w1", "y_1:w2", "x_2:w3", "b:w0"});
    EXPECT_EQ(Ids(SongCatalog::ins->listAllSongs), "y_1 x_1 x_2 a b");
    std::string weeks;
    for (const SongRef& song : SongCatalog::ins->listAllSongs)
        weeks += std::to_string(song->week);
    EXPECT_EQ(weeks, "01233");
}

// Week numbers count runs of neighbours with the same week id, so a, b and c get 0, 1 and 2
// although a and c both name w0. A search by number finds one run, and a search by id finds the
// songs of both.
TEST_F(Catalog, AWeekThatComesBackIsAnotherOne)
{
    Make({"a:w0", "b:w1", "c:w0"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    EXPECT_EQ(songCatalog.listSong[2]->week, 2);
    EXPECT_EQ(Ids(songCatalog.GetWeekSong(0)), "a");
    EXPECT_EQ(Ids(songCatalog.GetWeekSong("w0")), "a c");
}

TEST_F(Catalog, EveryThirdSongCostsCoins)
{
    Set(GameConfig::IS_COIN_SYSTEM_ENABLED, 1);
    Set(GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN, 3);
    Set(GameConfig::NUM_COIN_UNLOCK_EACH_SONG, 100);
    Set(GameConfig::NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK, 50);
    Set(GameConfig::MAX_COIN_NEED_TO_UNLOCK_SONG, 180);
    Make({"0:w", "1:w", "2:w", "3:w", "4:w", "5:w", "6:w", "7:w", "8:w", "9:w"});
    std::string prices;
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (const SongRef& song : songCatalog.listSong)
        prices += song->unlockType == SongUnlockType::BY_COIN ? std::to_string(song->NumCoinUnlockRuntime) + " " : "- ";
    // Places 3, 6 and 9 cost coins. The price starts at 100 and grows by 50 each time, and the 200
    // due at place 9 is cut to the maximum of 180. Place 0 divides by 3 as well but stays free.
    EXPECT_EQ(prices, "- - - 100 - - 150 - - 180 ");
    EXPECT_EQ(songCatalog.listSong[0]->NumCoinUnlockRuntime, 0) << "the price of the first song must not be changed";
    EXPECT_EQ(songCatalog.listSong[1]->NumCoinUnlockRuntime, -1);
}

/// The price of a song depends on its place in the list, so a newer list or another order changes it.
TEST_F(Catalog, WhatWasSungForNothingStaysOpenWhenPricesMove)
{
    Set(GameConfig::IS_COIN_SYSTEM_ENABLED, 1);
    Set(GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN, 2);
    Make({"a:w0", "b:w0", "c:w1", "d:w1", "e:w2"});
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "b", 100);
    SongCatalog& songCatalog = *SongCatalog::ins;
    // Writes a dash for a closed song, so the string also shows at which place it stands.
    const auto open = [&] {
        std::string ids;
        for (const SongRef& song : songCatalog.listAllSongs)
            ids += IsSongOpen(GameMode::FreePlay, *song) ? song->id : "-";
        return ids;
    };
    // With a step of 2, places 2 and 4 cost coins, which are c and e. The others are free by their
    // place.
    EXPECT_EQ(open(), "ab-d-");

    // Copies the list object, so the reordering leaves the first list alone, but both lists still
    // point to the same songs. In the new order the places that cost coins hold b and d.
    auto moved = std::make_shared<SongData>(*songCatalog.songData);
    moved->listSong = {songCatalog.GetSong("c"), songCatalog.GetSong("a"), songCatalog.GetSong("b"),
                       songCatalog.GetSong("e"), songCatalog.GetSong("d")};
    songCatalog.PrepareListSong(moved);
    EXPECT_EQ(open(), "cabe-") << "c is free as the first song, b was played before, and d costs coins now";

    // A server's list gets a new song.
    const auto longer = std::make_shared<SongData>(*moved);
    longer->listSong.insert(longer->listSong.begin(), std::make_shared<Song>());
    // Replaces each pointer with a copy of its song, so this list shares no Song objects with the
    // one before, just like a list read anew. The catalogue has to recognise songs by id.
    for (SongRef& song : longer->listSong)
        song = std::make_shared<Song>(*song);
    longer->listSong[0]->id = "n";
    PlayerDataPrefs::SetNumberTimePlayGame(2);
    // Places 2 and 4 now hold a and e. Neither has a score as b does, but a number of plays is
    // stored and both were free in the list before. The new song n at the front is free by its
    // place.
    songCatalog.PrepareListSong(longer);
    EXPECT_EQ(open(), "ncabed") << "a and e must stay open, although songs at their new places cost coins";
}

TEST_F(Catalog, EachModeHasItsSongs)
{
    Make({"a:w0", "free:w0", "b:w1", "down:w1", "old:w2"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.GetSong("free")->isFreePlayOnly = songCatalog.GetSong("free")->isOneSided = true;
    songCatalog.GetSong("down")->hasNoteUpMode = false;
    songCatalog.GetSong("down")->gameModesAvailable = {GameMode::Food, GameMode::FreePlayNoteUpLandscape};
    // The limit on the engine version keeps this song out of the list of each mode tested here,
    // though it stays in listAllSongs. It is the one song of w2, so the weeks counted below are
    // two and not three.
    songCatalog.GetSong("old")->maxEngineVersion = 1;
    songCatalog.songDataCharacterTest = std::make_shared<SongData>();
    songCatalog.songDataCharacterTest->listSong = {std::make_shared<Song>("t", "", "", "", false, false, true, true)};
    ASSERT_TRUE(songCatalog.MakeListSongHtml5FromText(
        R"([{"bannerId":"web","bannerText":"Web","fileUrl":"https://x/y.html","isStreamming":true}])"));

    // The order of the rows matters. Practice is repeated after CharacterTest to show that the
    // catalogue comes back after a mode with a list of its own, and EventMode is checked against
    // the list left by the row above it. The song "down" names Food and FreePlayNoteUpLandscape as
    // its modes, so practice lacks it, while the story shows it all the same.
    const std::pair<GameMode, const char*> cases[] = {
        {GameMode::StoryMode, "a b down"},
        {GameMode::FreePlayNoteUp, "a b"},
        {GameMode::StoryModeNoteUp, "a b"},
        {GameMode::PracticeFreePlay, "a free b"},
        {GameMode::CharacterTest, "t"},
        {GameMode::PracticeFreePlay, "a free b"},
        {GameMode::FreePlayHtml5, "web"},
        {GameMode::EventMode, "web"}, // without an event, the list stays as it was
        {GameMode::Food, "a free b down"},
        {GameMode::TwoJivler, "a b"},
        {GameMode::CharacterTestV2, "a b"}, // the player sings the opponent's part, so songs for one side are left out
        {GameMode::FreePlayNoteUpLandscape, "a free b down"},
    };
    for (auto [mode, songs] : cases) {
        songCatalog.SetGameMode(mode);
        EXPECT_EQ(Ids(songCatalog.listSong), songs) << NameOf(mode);
        EXPECT_TRUE(songCatalog.GetCurrentSong()) << NameOf(mode);
        songCatalog.PrepareListSong(songCatalog.songData);
        EXPECT_EQ(Weeks::ins->weeksInfo.size(), 2u)
            << "modes are unlocked by weeks, so all weeks of the catalogue must be known in each mode";
    }
    EXPECT_EQ(Ids(songCatalog.listAllSongs), "a free b down old");

    songCatalog.SetGameMode(GameMode::FreePlay);
    // The number is a place in listSong and not a fixed id. Place 2 is b in "a free b", but the
    // story's list is "a b down", so the number has to become 1 for the same song to stay chosen.
    songCatalog.currentSongId = 2;
    songCatalog.SetGameMode(GameMode::PracticeFreePlay);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
    songCatalog.SetGameMode(GameMode::StoryMode);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
    EXPECT_EQ(songCatalog.currentSongId, 1);

    // The mode already matches when SetGameMode is called, but the list is still that of the
    // story. Comparing the new mode with ModeChoice alone would leave the wrong songs, so the
    // catalogue must know for which mode its list was made.
    ModeChoice::ins->gameMode = GameMode::FreePlay; // some buttons set the mode directly
    songCatalog.SetGameMode(GameMode::FreePlay);
    EXPECT_EQ(Ids(songCatalog.listSong), "a free b");
    // Shortens the list as a mark: if it were made again, b would be back.
    songCatalog.listSong.pop_back();
    songCatalog.SetGameMode(GameMode::FreePlay);
    EXPECT_EQ(Ids(songCatalog.listSong), "a free") << "the list must not be made again for the same mode";
}

TEST_F(Catalog, WebGamesComeFromAList)
{
    Make({"a:w0"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    // The second entry is a bare number and not an object. It must not spoil the whole list and
    // still counts as an entry.
    ASSERT_TRUE(songCatalog.MakeListSongHtml5FromText(
        R"([{"bannerId":"g","bannerText":"Name","fileUrl":"https://x/y","bannerUrl":"https://x/p","createdDate":"06/01/2025",
             "preferredOrientation":"portrait"}, 7])"));
    ASSERT_EQ(songCatalog.listSongsHtml5.size(), 2u);
    const Song& song = *songCatalog.listSongsHtml5[0];
    EXPECT_EQ(song.id + song.weekId + song.modId, "ggg");
    EXPECT_EQ(song.songName + song.singer, "NameName");
    EXPECT_EQ(song.gameType, SongGameType::TUVO_HTML);
    EXPECT_EQ(song.AssetUrl(), "https://x/y");
    EXPECT_FALSE(song.isIncludeInBuild);
    // A game without a stored orientation, here "a", gives an empty string, so the sum is just
    // "portrait".
    EXPECT_EQ(OrientationOfWebSong("g") + OrientationOfWebSong("a"), "portrait");
    // An empty text, an object in place of a list, a text that breaks off and a web page are all
    // refused. The check after the loop shows that a refused text leaves the earlier list as it
    // was.
    for (const char* broken : {"", "{}", "[{\"bannerId\":", "<html>"})
        EXPECT_FALSE(songCatalog.MakeListSongHtml5FromText(broken)) << broken;
    EXPECT_EQ(songCatalog.listSongsHtml5.size(), 2u);
}

TEST_F(Catalog, FindsSongs)
{
    Make({"tutorial:w0", "b:w0", "c:w1"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    // There are three songs, so an index beyond the end gives the last one.
    EXPECT_EQ(songCatalog.GetSongByIndex(5)->id, "c");
    // The search for an index accepts part of an id, and "tor" is found in "tutorial". GetSong
    // wants the whole id and finds nothing for the same text.
    EXPECT_EQ(songCatalog.GetCurrentSongIndex("tor"), 0);
    EXPECT_EQ(songCatalog.GetCurrentSongIndex("x"), -1);
    EXPECT_FALSE(songCatalog.GetSong("tor"));
    EXPECT_EQ(songCatalog.GetNextSong()->id, "b");
    songCatalog.currentSongId = 2;
    EXPECT_FALSE(songCatalog.GetNextSong());
    songCatalog.GetSong("b")->hasVocal = false;
    EXPECT_EQ(Ids(songCatalog.GetWeekSong(0, GameMode::CharacterTestV2)), "tutorial");
    EXPECT_EQ(Ids(songCatalog.GetWeekSong(0, GameMode::FreePlay)), "tutorial b");
    ModeChoice::ins->gameMode = GameMode::FreePlayShottingGame;
    EXPECT_EQ(songCatalog.GetSongIdKey("b"), "shotting-b");
}

TEST_F(Catalog, NewSongsAreTheLastOnes)
{
    Set(GameConfig::NUM_SONGS_NEW_IN_LIST, 2);
    Make({"a:w0", "b:w0", "c:w0"});
    // The dates run against the order of the list: a is the newest, then c, then b. With room for
    // two, a and c are marked, so the place in the list plays no part.
    const char* dates[] = {"03/01/2025", "01/01/2025", "02/01/2025"};
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (int i = 0; i < 3; ++i)
        songCatalog.listSong[i]->createdDate = dates[i];
    songCatalog.PrepareListSong();
    EXPECT_TRUE(songCatalog.GetSong("a")->IsNew());
    EXPECT_TRUE(songCatalog.GetSong("c")->IsNew());
    EXPECT_FALSE(songCatalog.GetSong("b")->IsNew());
    const SongRef old = songCatalog.GetSong("b");
    songCatalog.SetGameMode(GameMode::FreePlayHtml5); // web games have no dates
    songCatalog.PrepareListSong();
    EXPECT_FALSE(old->IsNew());
    songCatalog.SetGameMode(GameMode::FreePlay);
    GameConfig::NUM_SONGS_NEW_IN_LIST = 0;
    songCatalog.PrepareListSong();
    // The mark must also be taken back, as this song was new under the earlier setting.
    EXPECT_FALSE(songCatalog.GetSong("a")->IsNew());
}

TEST_F(Catalog, RecommendsTheNextSongFirst)
{
    Set(GameConfig::NUM_SONGS_NEW_IN_LIST, 0); // new songs may appear twice
    std::vector<std::string> songs;
    // Five songs share each week, so the current song s6 lies in the week from s5 to s9.
    for (int i = 0; i < 30; ++i)
        songs.push_back("s" + std::to_string(i) + ":w" + std::to_string(i / 5));
    Make(songs);
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.songData->listHotSongsID = {"s20", "s6"};
    songCatalog.currentSongId = 6;
    SongCatalog::Songs list = songCatalog.GetListSongRecommend(*songCatalog.GetCurrentSong());
    EXPECT_EQ(list.size(), 10u);
    EXPECT_EQ(list[0]->id, "s7");
    // After the next song come the others of the same week, without s6 itself and without a second
    // s7.
    EXPECT_EQ(Ids({list.begin() + 1, list.begin() + 4}), "s5 s8 s9");
    EXPECT_EQ(std::ranges::count(list, "s7", &Song::id), 1) << Ids(list);
    EXPECT_GE(std::ranges::count(list, "s20", &Song::id), 1) << Ids(list);
}

TEST_F(Catalog, TheStageOfAWeekIsLoadedAhead)
{
    World::Get().SetStepped(true);
    ASSERT_TRUE(WriteFile(folder / "maps/a.template", "Stage\n"));
    Resources::SetFolder(folder.path);
    Make({"a:w0", "b:w1"});
    WeekStage& stage = *WeekStage::ins;
    std::string answers;
    auto answer = [&](bool isLoaded) { answers += isLoaded ? "yes " : "no "; };
    // Two requests bring a single answer. The map for a is the only one in the folder, so week 1
    // has nothing to load and the answer is "no".
    stage.LoadMapData({}, answer);
    Weeks::ins->currentWeek = 1;
    stage.LoadMapData({}, answer); // the player has moved on to another week
    Frames(70);
    EXPECT_EQ(answers, "no ");
    Weeks::ins->currentWeek = 0;
    stage.LoadMapData({}, answer);
    Frames(70);
    // No frame passes between this request and the check, so a stage that is already loaded has to
    // be reported at once.
    stage.LoadMapData({}, answer);
    EXPECT_EQ(answers, "no yes yes ");
    EXPECT_EQ(stage.mapPreload->name, "Stage");
    Resources::SetFolder(GetFolders().data);
    World::Get().SetStepped(false);
}
