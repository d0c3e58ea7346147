// Tests the screens of the leaderboards with a server that works or fails.
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/rankings/LeaderboardButtonController.h"
#include "game/menus/rankings/LeaderboardController.h"
#include "game/menus/rankings/PlayerPPRankingController.h"
#include "game/menus/rankings/SongLeaderboardController.h"
#include "game/online/CloudApiClient.h"
#include "game/online/PlayPoints.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SmallLoadingUI.h"
#include "tests/game/menus/MenuTest.h"
#include "tests/game/online/Online.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Opens the mode menu with a test server behind the leaderboards, two songs and a player called
// Wick. The name is stored before the menu opens, because a player without one is asked for it
// first.
class RankingsTest : public MenuTest {
protected:
    RankingsTest()
    {
        Make({"storm-kite:week0", "b:week1"});
        SongCatalog::ins->songData->listSong[0]->songName = "Storm Kite";
        SongCatalog::ins->songData->listSong[1]->songName = "Song b";
        Set(Scores::postSongScore, Scores::postSongScore);
        Set(GameConfig::IS_ENABLE_SONG_LEADERBOARD, 1);
        Set(GameConfig::PP_RANKING_ENABLE, 1);
        // The clients live on an object that is kept across scenes, because the menu and other
        // scenes are opened after it was made.
        Ref<Object> services = CreateObject("Services");
        services->Add<LeaderboardApiClient>();
        services->Add<CloudApiClient>();
        KeepAcrossScenes(services);
        Stored().SetPlayerName("Wick");
        Open("ModeSelect5");
    }
    static PlayerSettingStorage& Stored() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }
    static bool IsCovered() { return SceneLoading::Instance()->content->IsActive(); }
    static SongRef SongAt(size_t index) { return SongCatalog::ins->songData->listSong[index]; }

    // As a member it is constructed before the constructor's body adds the clients.
    Online online;
};

TEST_F(RankingsTest, ASongsBoardShowsThePlayerAndGoesThere)
{
    // The best score is stored before the board is opened, and showing the board also sends it, so
    // the player already has a row in the answer.
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "storm-kite", 120000);
    SongLeaderboardController& board = *ISongLeaderboard::current.As<SongLeaderboardController>();
    board.Show(SongAt(0));
    EXPECT_TRUE(IsCovered());
    ASSERT_TRUE(Online::WaitUntil([&] { return board.GetNumberOfCells(*board.scroller) > 0; }));
    // The loading cover may stay for a moment after the rows have arrived.
    Seconds(0.5);
    EXPECT_FALSE(IsCovered());
    EXPECT_TRUE(PlayerDataPrefs::IsHighScorePosted(GameMode::FreePlay, "storm-kite", 120000));
    EXPECT_TRUE(board.myPlayerItem->IsRunning());
    EXPECT_EQ(board.myPlayerItem->txtPlayerName->Text(), "Wick");
    EXPECT_EQ(board.myPlayerItem->textPlayerScore->Text(), "120,000");
    EXPECT_TRUE(board.toMyPlayerBtn->IsActive());
    // Once the real row is scrolled into view, the separate copy in myPlayerItem must go.
    board.OnScrollToMyPlayerIndex();
    Seconds(1);
    EXPECT_FALSE(board.myPlayerItem->IsRunning());
    EXPECT_TRUE(board.scroller->ViewOf(board.ownRow.index));

    online.server.SetMode(TestServer::Mode::Error);
    board.Show(SongAt(1));
    // Checked without a frame in between, so the old rows have to go at once and not when an
    // answer or a failure arrives.
    EXPECT_EQ(board.GetNumberOfCells(*board.scroller), 0) << "rows of another song must be removed";
    EXPECT_FALSE(board.myPlayerItem->IsRunning());
    EXPECT_FALSE(board.toMyPlayerBtn->IsActive());
}

TEST_F(RankingsTest, WhateverTheServerSaysTheBoardIsLeftAndTheScoreOfferedAgain)
{
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "b", 10);
    SongLeaderboardController& board = *ISongLeaderboard::current.As<SongLeaderboardController>();
    // Plays through one failure: the board must report it, lift the loading cover and let the
    // message be closed.
    const auto failAt = [&](TestServer::Mode fault, size_t song) {
        online.server.SetMode(fault);
        board.Show(SongAt(song));
        EXPECT_TRUE(Online::WaitUntil([&] { return board.somethingWentWrong->IsRunning(); }))
            << "TestServer::Mode " << int(fault);
        Seconds(0.5);
        EXPECT_FALSE(IsCovered());
        board.somethingWentWrong->Hide();
    };
    failAt(TestServer::Mode::Html, 1);
    failAt(TestServer::Mode::Nothing, 1);
    // Neither answer confirms the score of 10, so it stays marked as not sent and is offered again
    // when the server works.
    EXPECT_FALSE(PlayerDataPrefs::IsHighScorePosted(GameMode::FreePlay, "b", 10));
    failAt(TestServer::Mode::Stalled, 0); // takes seconds, so this song has no score that must be sent first
    online.server.SetMode(TestServer::Mode::Well);
    board.Show(SongAt(1));
    // The index is OwnRow::None as long as the board has no row for the player.
    EXPECT_TRUE(Online::WaitUntil([&] { return board.ownRow.index != OwnRow::None; }));
    EXPECT_TRUE(PlayerDataPrefs::IsHighScorePosted(GameMode::FreePlay, "b", 10));
}

TEST_F(RankingsTest, ABoardThatWasGivenUpClosesAndIsForgotten)
{
    SongLeaderboardController& board = *ISongLeaderboard::current.As<SongLeaderboardController>();
    // Song b has a score to send and storm-kite has none, which decides what the board is waiting
    // for when it is cancelled.
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "b", 10);
    for (size_t song : {0, 1}) { // cancels while the board is requested, then while a score is sent
        online.server.SetMode(TestServer::Mode::Stalled);
        // Counting requests makes sure that the cancel comes after a request has reached the
        // server.
        const int before = online.server.Requests();
        board.Show(SongAt(song));
        ASSERT_TRUE(Online::WaitUntil([&] { return online.server.Requests() > before; }));
        SceneLoading::Instance()->OnClickSkip();
        Frames(2);
        EXPECT_FALSE(board.container->IsActive()) << "a cancelled board must close, because it is empty";
        EXPECT_FALSE(board.somethingWentWrong->GetObject().IsActive())
            << "must not report an error, because the player has cancelled";
        SceneLoading::Instance()->StartLoading(); // by another screen
        online.server.SetMode(TestServer::Mode::Error);
        for (int i = 0; i < 2; ++i) { // when these requests have failed, the earlier ones have failed too
            bool isOver = false;
            ILeaderboardClient::current->GetSongLeaderboard({"b", GameMode::FreePlay}, {}, [&] { isOver = true; });
            ASSERT_TRUE(Online::WaitUntil([&] { return isOver; }));
        }
        // The cover belongs to the other screen now, so the end of the cancelled request must not
        // lift it.
        Seconds(0.5);
        EXPECT_TRUE(IsCovered());
        EXPECT_FALSE(board.somethingWentWrong->GetObject().IsActive())
            << "the failure of a cancelled request must not be shown";
        SceneLoading::Instance()->EndLoading();
    }
}

TEST_F(RankingsTest, WhoGivesUpABoardThatIsTheWholeScreenIsLedBack)
{
    online.server.SetMode(TestServer::Mode::Stalled);
    const int before = online.server.Requests();
    // Here the board is a scene of its own, so closing it on a cancel is not enough: the menu has
    // to be opened.
    Open("Leaderboard");
    ASSERT_TRUE(Online::WaitUntil([&] { return online.server.Requests() > before; }));
    SceneLoading::Instance()->OnClickSkip();
    EXPECT_TRUE(Online::WaitUntil([] { return World::Get().ActiveScene() == "ModeSelect5"; }));
}

TEST_F(RankingsTest, WhoHasNoNameIsAskedForOneFirst)
{
    // The default name counts as no name, so the question comes before the loading.
    Stored().SetPlayerName("Anonymous");
    SongLeaderboardController& board = *ISongLeaderboard::current.As<SongLeaderboardController>();
    board.Show(SongAt(0));
    EXPECT_TRUE(board.playerNamePopup->IsRunning());
    EXPECT_FALSE(IsCovered());
    board.Hide();
    // Gives a load that was started by mistake the time to show its cover.
    Seconds(1);
    EXPECT_FALSE(IsCovered()) << "a closed board must not be loaded";
    board.Show(SongAt(0));
    // Closing the question without a name still loads the board, but without a row for the player.
    board.playerNamePopup->GetObject().SetActive(false);
    EXPECT_TRUE(Online::WaitUntil([&] { return board.GetNumberOfCells(*board.scroller) > 0; }));
    EXPECT_EQ(board.ownRow.index, OwnRow::None);

    ModeSelectController::ins->OnClickPlayerPPRankingButton();
    EXPECT_TRUE(FindFirst<PlayerPPRankingController>()->playerNamePopup->IsRunning());
    EXPECT_FALSE(FindFirst<SmallLoadingUI>()) << "the loading symbol must not cover the name field";
}

TEST_F(RankingsTest, TheRankingKeepsWhatItLastHeard)
{
    ModeSelectController::ins->OnClickPlayerPPRankingButton();
    Frames(2);
    PlayerPPRankingController& ranking = *FindFirst<PlayerPPRankingController>();
    const auto rows = [&] { return ranking.GetNumberOfCells(*ranking.scroller); };
    // The first places have items of their own outside the scroller, so the list itself holds 97
    // rows.
    ASSERT_TRUE(Online::WaitUntil([&] { return rows() == 97; }));
    Frames(2);
    EXPECT_EQ(ranking.playerPPRankingItemTop1->playerNameTxt->Text(), "はると");
    EXPECT_FALSE(SmallLoadingUI::Instance()->IsRunning());

    // The songs of one player must not be shown below another player's name.
    SongPPRankingController& songs = *ranking.songPPRankingController;
    ranking.playerPPRankingItemTop1->OnClick();
    ASSERT_TRUE(Online::WaitUntil([&] { return songs.GetNumberOfCells(*songs.scroller) > 0; }));
    // From here the server sends nothing usable, so what is seen for the second player can't come
    // from a new answer. Name and rows must change on the click itself, before a request could
    // end.
    online.server.SetMode(TestServer::Mode::Html);
    ranking.playerPPRankingItemTop2->OnClick();
    EXPECT_EQ(songs.playerNameTxt->Text(), "Zoë");
    EXPECT_EQ(songs.GetNumberOfCells(*songs.scroller), 0);
    EXPECT_TRUE(Online::WaitUntil([&] { return !SmallLoadingUI::Instance()->IsRunning(); }));
    songs.OpenPlayerStatisticsScreen();
    EXPECT_EQ(songs.playerStatisticsUI->playerNameTxt->Text(), "Zoë");
    EXPECT_EQ(songs.playerStatisticsUI->totalPPTxt->Text(), "???")
        << "must not show the points of the player at this computer";
    songs.playerStatisticsUI->GetObject().SetActive(false);
    EXPECT_FALSE(SmallLoadingUI::Instance()->IsRunning());
    online.server.SetMode(TestServer::Mode::Well);
    ranking.playerPPRankingItemTop2->OnClick();
    EXPECT_TRUE(Online::WaitUntil([&] { return songs.GetNumberOfCells(*songs.scroller) > 0; }))
        << "must request the songs again after a failure";

    // The scene is opened anew and the server fails, so the names have to come from the last good
    // answer.
    online.server.SetMode(TestServer::Mode::Error);
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickPlayerPPRankingButton();
    Frames(2);
    EXPECT_EQ(FindFirst<PlayerPPRankingController>()->playerPPRankingItemTop2->playerNameTxt->Text(), "Zoë");
    EXPECT_TRUE(Online::WaitUntil([&] { return !SmallLoadingUI::Instance()->IsRunning(); }));
}

TEST_F(RankingsTest, TheRankingKnowsWhatHadToWaitForTheServer)
{
    // The points are earned while the server reports errors, and it works again before the ranking
    // is opened. The ranking must then have its 97 rows plus the player's own and the two above
    // it, 100 in all.
    online.server.SetMode(TestServer::Mode::Error);
    PlayPoints::Keep({"b", 250, 400, Difficulty::hard, 1});
    online.server.SetMode(TestServer::Mode::Well);
    ModeSelectController::ins->OnClickPlayerPPRankingButton();
    Frames(2);
    PlayerPPRankingController& ranking = *FindFirst<PlayerPPRankingController>();
    const auto rows = [&] { return ranking.GetNumberOfCells(*ranking.scroller); };
    ASSERT_TRUE(Online::WaitUntil([&] { return rows() > 0; }));
    EXPECT_EQ(rows(), 97 + 3) << "must include the player's own row and the two above it";
}

TEST_F(RankingsTest, PointsFromBeforeTheNameAreRankedWithIt)
{
    Stored().SetPlayerName("Anonymous");
    // Points earned without a name are kept but not ranked, which leaves 97 rows at first. Saving
    // a name must make the open ranking load again and add three rows, which gives 100.
    PlayPoints::Keep({"b", 250, 400, Difficulty::hard, 1});
    ModeSelectController::ins->OnClickPlayerPPRankingButton();
    Frames(2);
    PlayerPPRankingController& ranking = *FindFirst<PlayerPPRankingController>();
    const auto rows = [&] { return ranking.GetNumberOfCells(*ranking.scroller); };
    ASSERT_TRUE(Online::WaitUntil([&] { return rows() > 0; }));
    EXPECT_EQ(rows(), 97) << "must not rank a player without a name";
    ranking.playerNamePopup->nameField->SetText("Wick");
    ranking.playerNamePopup->SaveName();
    EXPECT_TRUE(Online::WaitUntil([&] { return rows() == 97 + 3; }));
}

TEST_F(RankingsTest, OnlyBoardsThatAServerHasGetAnEntry)
{
    // Joins the names of the entries found, without a separator, so a missing, doubled or swapped
    // entry changes the text.
    const auto shown = [] {
        Open("ModeSelect5");
        std::string names;
        for (const Ref<Label>& label : FindAll<Label>())
            for (const char* name : {"BEST STORIES", "BEST PLAYERS"})
                names += label->Text() == name ? name : "";
        return names;
    };
    EXPECT_EQ(shown(), "BEST STORIESBEST PLAYERS");
    RemoteValues::Start(); // without the address of the leaderboards, as on a server that only keeps backups
    Set(GameConfig::PP_RANKING_ENABLE, 0);
    EXPECT_EQ(shown(), "");
}

TEST_F(RankingsTest, AStorysBoardTakesTheBestStory)
{
    PlayerDataPrefs::TrySetHighScore(GameMode::StoryMode, "mode-story", 390000);
    // The first visit fails and is left by the back button; the second must load afresh and not be
    // held up by that failure.
    online.server.SetMode(TestServer::Mode::Html);
    ModeSelectController::ins->OnClickLeaderBoard();
    Frames(2);
    LeaderboardController& board = *FindFirst<LeaderboardController>();
    ASSERT_TRUE(Online::WaitUntil([&] { return board.somethingWentWrong->IsRunning(); }));
    board.somethingWentWrong->Hide();
    board.OnBackButtonClicked();

    online.server.SetMode(TestServer::Mode::Well);
    ModeSelectController::ins->OnClickLeaderBoard();
    ASSERT_TRUE(Online::WaitUntil([&] { return board.GetNumberOfCells(*board.scroller) == 41; }))
        << "must contain the player's own row";
    Seconds(0.5);
    EXPECT_FALSE(IsCovered());
    // Index 1 is the second place: with 390000 points the player's row belongs right below the
    // best one.
    EXPECT_EQ(board.scroller->ViewOf(1).As<LeaderboardItemController>()->txtPlayerName->Text(), "Wick");
}

} // namespace
