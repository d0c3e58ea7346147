#include "engine/scene/Resources.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/WebSongs.h"
#include "game/levels/Weeks.h"
#include "tests/game/levels/TestLevels.h"

#include <algorithm>

using namespace engine;
using namespace rvx;
using namespace test;

using Catalog = LevelTest;

TEST_F(Catalog, ConfiguredGroupsComeFirst)
{
    Set(GameConfig::LIST_MOD_ID_SORTED, "y,,nobody,x");
    LevelController& levels = Make({"a:w0", "x_1:w1", "y_1:w2", "x_2:w3", "b:w0"});
    EXPECT_EQ(Ids(levels.listAllSongs), "y_1 x_1 x_2 a b");
    std::string weeks;
    for (const SongRef& song : levels.listAllSongs)
        weeks += std::to_string(song->week);
    EXPECT_EQ(weeks, "01233");
}

TEST_F(Catalog, AWeekThatComesBackIsAnotherOne)
{
    LevelController& levels = Make({"a:w0", "b:w1", "c:w0"});
    EXPECT_EQ(levels.listSong[2]->week, 2);
    EXPECT_EQ(Ids(levels.GetWeekSong(0)), "a");
    EXPECT_EQ(Ids(levels.GetWeekSong("w0")), "a c");
}

TEST_F(Catalog, EveryThirdSongCostsCoins)
{
    Set(GameConfig::IS_COIN_SYSTEM_ENABLED, 1);
    Set(GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN, 3);
    Set(GameConfig::NUM_COIN_UNLOCK_EACH_SONG, 100);
    Set(GameConfig::NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK, 50);
    Set(GameConfig::MAX_COIN_NEED_TO_UNLOCK_SONG, 180);
    LevelController& levels = Make({"0:w", "1:w", "2:w", "3:w", "4:w", "5:w", "6:w", "7:w", "8:w", "9:w"});
    std::string prices;
    for (const SongRef& song : levels.listSong)
        prices += song->unlockType == SongUnlockType::BY_COIN ? std::to_string(song->NumCoinUnlockRuntime) + " " : "- ";
    EXPECT_EQ(prices, "- - - 100 - - 150 - - 180 ");
    EXPECT_EQ(levels.listSong[0]->NumCoinUnlockRuntime, 0) << "the first one keeps what it came with";
    EXPECT_EQ(levels.listSong[1]->NumCoinUnlockRuntime, -1);
}

/// Prices go by place, so a newer list or another order moves them.
TEST_F(Catalog, WhatWasSungForNothingStaysOpenWhenPricesMove)
{
    Set(GameConfig::IS_COIN_SYSTEM_ENABLED, 1);
    Set(GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN, 2);
    LevelController& levels = Make({"a:w0", "b:w0", "c:w1", "d:w1", "e:w2"});
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "b", 100);
    const auto open = [&] {
        std::string ids;
        for (const SongRef& song : levels.listAllSongs)
            ids += IsSongOpen(GameMode::FreePlay, *song) ? song->id : "-";
        return ids;
    };
    EXPECT_EQ(open(), "ab-d-");

    auto moved = std::make_shared<SongData>(*levels.songData);
    moved->listSong = {levels.GetSong("c"), levels.GetSong("a"), levels.GetSong("b"), levels.GetSong("e"),
                       levels.GetSong("d")};
    levels.PrepareListSong(moved);
    EXPECT_EQ(open(), "cabe-") << "c stands first, b was sung, d has got a price";

    // A server's list gets a new song.
    const auto longer = std::make_shared<SongData>(*moved);
    longer->listSong.insert(longer->listSong.begin(), std::make_shared<Song>());
    for (SongRef& song : longer->listSong)
        song = std::make_shared<Song>(*song);
    longer->listSong[0]->id = "n";
    PlayerDataPrefs::SetNumberTimePlayGame(2);
    levels.PrepareListSong(longer);
    EXPECT_EQ(open(), "ncabed") << "a and e stand where songs cost coins now";
}

TEST_F(Catalog, EachModeHasItsSongs)
{
    LevelController& levels = Make({"a:w0", "free:w0", "b:w1", "down:w1", "old:w2"});
    levels.GetSong("free")->isFreePlayOnly = levels.GetSong("free")->isOneSided = true;
    levels.GetSong("down")->hasNoteUpMode = false;
    levels.GetSong("down")->gameModesAvailable = {GameMode::Food, GameMode::FreePlayNoteUpLandscape};
    levels.GetSong("old")->maxEngineVersion = 1;
    levels.songDataCharacterTest = std::make_shared<SongData>();
    levels.songDataCharacterTest->listSong = {std::make_shared<Song>("t", "", "", "", false, false, true, true)};
    ASSERT_TRUE(levels.MakeListSongHtml5FromText(
        R"([{"bannerId":"web","bannerText":"Web","fileUrl":"https://x/y.html","isStreamming":true}])"));

    const std::pair<GameMode, const char*> cases[] = {
        {GameMode::StoryMode, "a b down"},
        {GameMode::FreePlayNoteUp, "a b"},
        {GameMode::StoryModeNoteUp, "a b"},
        {GameMode::PracticeFreePlay, "a free b"},
        {GameMode::CharacterTest, "t"},
        {GameMode::PracticeFreePlay, "a free b"},
        {GameMode::FreePlayHtml5, "web"},
        {GameMode::EventMode, "web"}, // no event runs
        {GameMode::Food, "a free b down"},
        {GameMode::TwoJivler, "a b"},
        {GameMode::CharacterTestV2, "a b"}, // the player sings the other side
        {GameMode::FreePlayNoteUpLandscape, "a free b down"},
    };
    for (auto [mode, songs] : cases) {
        levels.SetGameMode(mode);
        EXPECT_EQ(Ids(levels.listSong), songs) << NameOf(mode);
        EXPECT_TRUE(levels.GetCurrentSong()) << NameOf(mode);
        levels.PrepareListSong(levels.songData);
        EXPECT_EQ(Weeks::ins->weeksInfo.size(), 2u) << "modes are unlocked by the weeks of the catalogue";
    }
    EXPECT_EQ(Ids(levels.listAllSongs), "a free b down old");

    levels.SetGameMode(GameMode::FreePlay);
    levels.currentSongId = 2;
    levels.SetGameMode(GameMode::PracticeFreePlay);
    EXPECT_EQ(levels.GetCurrentSong()->id, "b");
    levels.SetGameMode(GameMode::StoryMode);
    EXPECT_EQ(levels.GetCurrentSong()->id, "b");
    EXPECT_EQ(levels.currentSongId, 1);

    levels.gameMode = GameMode::FreePlay; // as some buttons do
    levels.SetGameMode(GameMode::FreePlay);
    EXPECT_EQ(Ids(levels.listSong), "a free b");
    levels.listSong.pop_back();
    levels.SetGameMode(GameMode::FreePlay);
    EXPECT_EQ(Ids(levels.listSong), "a free") << "the list of this mode is not made twice";
}

TEST_F(Catalog, WebGamesComeFromAList)
{
    LevelController& levels = Make({"a:w0"});
    ASSERT_TRUE(levels.MakeListSongHtml5FromText(
        R"([{"bannerId":"g","bannerText":"Name","fileUrl":"https://x/y","bannerUrl":"https://x/p","createdDate":"06/01/2025",
             "preferredOrientation":"portrait"}, 7])"));
    ASSERT_EQ(levels.listSongsHtml5.size(), 2u);
    const Song& song = *levels.listSongsHtml5[0];
    EXPECT_EQ(song.id + song.weekId + song.modId, "ggg");
    EXPECT_EQ(song.songName + song.singer, "NameName");
    EXPECT_EQ(song.gameType, SongGameType::TUVO_HTML);
    EXPECT_EQ(song.AssetUrl(), "https://x/y");
    EXPECT_FALSE(song.isIncludeInBuild);
    EXPECT_EQ(OrientationOfWebSong("g") + OrientationOfWebSong("a"), "portrait");
    for (const char* broken : {"", "{}", "[{\"bannerId\":", "<html>"})
        EXPECT_FALSE(levels.MakeListSongHtml5FromText(broken)) << broken;
    EXPECT_EQ(levels.listSongsHtml5.size(), 2u);
}

TEST_F(Catalog, FindsSongs)
{
    LevelController& levels = Make({"tutorial:w0", "b:w0", "c:w1"});
    EXPECT_EQ(levels.GetSongByIndex(5)->id, "c");
    EXPECT_EQ(levels.GetCurrentSongIndex("tor"), 0);
    EXPECT_EQ(levels.GetCurrentSongIndex("x"), -1);
    EXPECT_FALSE(levels.GetSong("tor"));
    EXPECT_EQ(levels.GetNextSong()->id, "b");
    levels.currentSongId = 2;
    EXPECT_FALSE(levels.GetNextSong());
    levels.GetSong("b")->hasVocal = false;
    EXPECT_EQ(Ids(levels.GetWeekSong(0, GameMode::CharacterTestV2)), "tutorial");
    EXPECT_EQ(Ids(levels.GetWeekSong(0, GameMode::FreePlay)), "tutorial b");
    levels.gameMode = GameMode::FreePlayShottingGame;
    EXPECT_EQ(levels.GetSongIdKey("b"), "shotting-b");
}

TEST_F(Catalog, NewSongsAreTheLastOnes)
{
    Set(GameConfig::NUM_SONGS_NEW_IN_LIST, 2);
    LevelController& levels = Make({"a:w0", "b:w0", "c:w0"});
    const char* dates[] = {"03/01/2025", "01/01/2025", "02/01/2025"};
    for (int i = 0; i < 3; ++i)
        levels.listSong[i]->createdDate = dates[i];
    levels.PrepareListSong();
    EXPECT_TRUE(levels.GetSong("a")->IsNew());
    EXPECT_TRUE(levels.GetSong("c")->IsNew());
    EXPECT_FALSE(levels.GetSong("b")->IsNew());
    const SongRef old = levels.GetSong("b");
    levels.SetGameMode(GameMode::FreePlayHtml5); // games have no dates
    levels.PrepareListSong();
    EXPECT_FALSE(old->IsNew());
    levels.SetGameMode(GameMode::FreePlay);
    GameConfig::NUM_SONGS_NEW_IN_LIST = 0;
    levels.PrepareListSong();
    EXPECT_FALSE(levels.GetSong("a")->IsNew());
}

TEST_F(Catalog, RecommendsTheNextSongFirst)
{
    Set(GameConfig::NUM_SONGS_NEW_IN_LIST, 0); // these may repeat others
    std::vector<std::string> songs;
    for (int i = 0; i < 30; ++i)
        songs.push_back("s" + std::to_string(i) + ":w" + std::to_string(i / 5));
    LevelController& levels = Make(songs);
    levels.songData->listHotSongsID = {"s20", "s6"};
    levels.currentSongId = 6;
    LevelController::Songs list = levels.GetListSongRecommend(*levels.GetCurrentSong());
    EXPECT_EQ(list.size(), 10u);
    EXPECT_EQ(list[0]->id, "s7");
    EXPECT_EQ(Ids({list.begin() + 1, list.begin() + 4}), "s5 s8 s9");
    EXPECT_EQ(std::ranges::count(list, "s7", &Song::id), 1) << Ids(list);
    EXPECT_GE(std::ranges::count(list, "s20", &Song::id), 1) << Ids(list);
}

TEST_F(Catalog, TheStageOfAWeekIsLoadedAhead)
{
    World::Get().SetStepped(true);
    ASSERT_TRUE(WriteFile(folder / "maps/a.template", "Stage\n"));
    Resources::SetFolder(folder.path);
    LevelController& levels = Make({"a:w0", "b:w1"});
    std::string answers;
    auto answer = [&](bool isLoaded) { answers += isLoaded ? "yes " : "no "; };
    levels.LoadMapData({}, answer);
    Weeks::ins->currentWeek = 1;
    levels.LoadMapData({}, answer); // the player pages on
    Frames(70);
    EXPECT_EQ(answers, "no ");
    Weeks::ins->currentWeek = 0;
    levels.LoadMapData({}, answer);
    Frames(70);
    levels.LoadMapData({}, answer);
    EXPECT_EQ(answers, "no yes yes ");
    EXPECT_EQ(levels.mapPreload->name, "Stage");
    Resources::SetFolder(GetFolders().data);
    World::Get().SetStepped(false);
}
