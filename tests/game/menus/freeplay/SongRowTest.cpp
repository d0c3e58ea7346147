/*
 * Checks single rows of the song list: what a row shows for its song, and what happens when the
 * player plays, unlocks, buys or downloads it. OpenRows gives three songs of which only a is open;
 * the tests then call the row's handlers directly and look at the saved data, the loading overlay
 * and the current scene. Rows are reused for other songs, so several tests change a row's song
 * while an advertisement or a download is still running. Unlocking needs two advertisements or 30
 * coins here, and the scene "Game" is the sign that a song was started.
 */
#include "game/content/downloads/DownloadManager.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Fixture with prices that are the same in each test, so that the numbers in the checks can be
// followed.
class SongRowTest : public MenuTest {
protected:
    // Set before any song list opens. One advertisement is then not enough to open a song, and the
    // first and the last one can be told apart.
    SongRowTest() { Set(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 2); }

    /// Opens a list with the songs a (unlocked), b and c.
    void OpenRows(SongUnlockType type = SongUnlockType::ALL)
    {
        level = &Make({"a:week1", "b:week1", "c:week1"});
        for (const SongRef& song : SongCatalog::ins->listSong) {
            song->unlockType = type;
            song->NumCoinUnlockRuntime = 30;
        }
        // Saved before the list is opened, so that the row of a is built as unlocked from the
        // start.
        PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, "a", 1);
        OpenSongs();
    }
    // The overlay covers the list as soon as a song starts, so this tells a start that was
    // accepted from one that was refused, even before the scene changes.
    static bool IsCovered() { return SceneLoading::Instance()->content->IsActive(); }
    static bool IsOpen(const char* id) { return PlayerDataPrefs::IsSongIdUnlocked(GameMode::FreePlay, id); }

    Ref<LevelController> level;
};

// Names the visible offers in the fixed order of this list, each followed by a space. The expected
// strings must keep that order and the final space.
std::string Offers(const SongUI& row)
{
    std::string text;
    for (auto [name, object] : {std::pair("open", row.unlockGroup),
                                {"ads", row.unlockButton},
                                {"coins", row.unlockByCoinObject},
                                {"lock", row.iconLock}})
        if (object->IsActive())
            text += std::string(name) + " ";
    return text;
}

} // namespace

TEST_F(SongRowTest, ALockedSongOffersWhatOpensIt)
{
    OpenRows();
    EXPECT_EQ(Offers(Row(0)), "open ");
    SongUI& row = Row(1);
    const std::pair<SongUnlockType, const char*> cases[] = {{SongUnlockType::ALL, "ads coins lock "},
                                                            {SongUnlockType::BY_ADS, "ads lock "},
                                                            {SongUnlockType::BY_COIN, "coins lock "},
                                                            {SongUnlockType::BY_EVENT, "lock "}};
    for (auto [type, offers] : cases) {
        row.song->unlockType = type;
        // The row is marked as locked with 2 advertisements to go. The song's new type takes
        // effect only with this call.
        row.updateSongStatus(false, 2);
        EXPECT_EQ(Offers(row), offers);
    }
    // The two texts are joined: "x2" for the advertisements and "30" for the coins.
    EXPECT_EQ(row.numAdsRemainText->Text() + row.numCoinNeedText->Text(), "x230");
    // Without the coin system a song that could be opened either way offers the advertisement
    // alone.
    Set(GameConfig::IS_COIN_SYSTEM_ENABLED, 0);
    row.song->unlockType = SongUnlockType::ALL;
    row.updateSongStatus(false, 2);
    EXPECT_EQ(Offers(row), "ads lock ");
    // Ratings from 1 to 6 have a picture. The values 0 and 7 lie just outside and must hide it.
    for (auto [rating, isShown] : {std::pair(0, false), {1, true}, {6, true}, {7, false}}) {
        row.SetRating(rating);
        EXPECT_EQ(row.ratingImage->GetObject().IsActive(), isShown) << rating;
    }
}

TEST_F(SongRowTest, WhatRisingNotesWinIsInTheSameList)
{
    OpenRows();
    SongCatalog& songCatalog = *SongCatalog::ins;
    // A date far ahead keeps the song new whenever the test runs, so only playing it can take the
    // mark away.
    songCatalog.GetSong("a")->createdDate = "2999-01-01";
    PlayerDataPrefs::TrySetRating("a", ModeChoice::ins->gameDifficultMode, 3, GameMode::FreePlay);
    SongUI& row = Row(0);
    // As in the result screen, then as in the list.
    for (GameMode mode : {GameMode::FreePlayNoteUp, GameMode::FreePlay}) {
        row.ShowSong(mode, "1", songCatalog.GetSong("a"), nullptr);
        EXPECT_TRUE(row.ratingImage->GetObject().IsActive());
        EXPECT_EQ(row.favoriteStar->active, mode == GameMode::FreePlay);
        // The like is given while the row is in the mode of rising notes. The star must be off in
        // this round and on in the next, which shows the song in FreePlay.
        if (mode == GameMode::FreePlayNoteUp)
            row.toggleLikeSong();
    }
    EXPECT_TRUE(row.gNewIcon->IsActive());
    SongRun::ins->StartGame(GameMode::FreePlayNoteUp, "a", false);
    // The points are won with rising notes, yet the row in FreePlay must show them as its best
    // score.
    Scores::ins->AddScore(70, false);
    row.ShowSong(GameMode::FreePlay, "1", songCatalog.GetSong("a"), nullptr);
    EXPECT_EQ(row.highScore->GetObject().GetInChildren<Label>()->Text(), "70");
    EXPECT_FALSE(row.gNewIcon->IsActive()) << "a song that was played must not be marked as new";
}

TEST_F(SongRowTest, WhatHasNoPointsIsNewUntilItWasOpened)
{
    OpenRows();
    const SongRef loops = SongCatalog::ins->GetSong("a");
    loops->createdDate = "2999-01-01";
    // A song of this type gets no score that could end its being new, so the count of plays has to
    // do it: the first round shows the mark, then the song is counted, and the second round shows
    // none.
    loops->gameType = SongGameType::TUVO;
    for (const bool isNew : {true, false}) {
        Row(0).ShowSong(GameMode::FreePlay, "1", loops, nullptr);
        EXPECT_EQ(Row(0).gNewIcon->IsActive(), isNew);
        PlayerInfoController::CountTimePlaySong("a");
    }
}

TEST_F(SongRowTest, TwoTapsStartOneSong)
{
    OpenRows();
    // With b unlocked too, the second tap could really start a song. It must be ignored because
    // the first one is already on its way.
    PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, "b", 1);
    Row(0).Play();
    Row(1).Play();
    EXPECT_TRUE(IsCovered());
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "a");
    EXPECT_EQ(PlayerDataPrefs::GetLastLevel(GameMode::FreePlay), "a");
}

TEST_F(SongRowTest, ASongBelowAResultHasThePlayersDifficulty)
{
    OpenRows();
    ModeChoice& modeChoice = *ModeChoice::ins;
    modeChoice.gameDifficultMode = Difficulty::easy;
    // A difficulty left over from another song must not apply here; starting from a row goes back
    // to the player's own choice, easy.
    modeChoice.SetDifficultyForNextPlay(Difficulty::hell); // set for the song before
    Row(0).Play();
    EXPECT_EQ(modeChoice.gameDifficultMode, Difficulty::easy);
}

TEST_F(SongRowTest, WithoutAPlaceToPlayTheListStaysInUse)
{
    OpenRows();
    SongCatalog& songCatalog = *SongCatalog::ins;
    // No scene opens for this song, so the overlay must go away again and leave the list usable.
    songCatalog.GetSong("a")->gameType = SongGameType::TUVO;
    Row(0).Play();
    Seconds(0.6);
    EXPECT_EQ(Scene(), "Test");
    EXPECT_FALSE(IsCovered());

    songCatalog.GetSong("a")->isIncludeInBuild = false; // and it can't be downloaded
    Row(0).Play();
    Seconds(1.5);
    EXPECT_FALSE(IsCovered());
    EXPECT_TRUE(CommonPopup::ins()->IsShown());
    CommonPopup::ins()->Hide();

    // A normal start after the two failed ones shows that neither left the list blocked.
    songCatalog.GetSong("a")->gameType = SongGameType::RVX;
    songCatalog.GetSong("a")->isIncludeInBuild = true;
    Row(0).Play();
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Game");
}

TEST_F(SongRowTest, EachAdvertisementPlaysTheSongAndTheLastOneOpensIt)
{
    OpenRows();
    Row(1).viewAdsToUnlock(); // there are no advertisements
    EXPECT_FALSE(IsCovered());
    ProvideAds(true);

    Row(1).viewAdsToUnlock();
    WatchAd(1); // closed too early for the reward
    EXPECT_EQ(PlayerDataPrefs::GetSongAdsUnlock(GameMode::FreePlay, "b"), 0);
    EXPECT_FALSE(IsCovered());
    // Lets the closed advertisement finish completely before the next request is made.
    Seconds(2);

    Row(1).viewAdsToUnlock();
    // The request for c comes while the one for b is still open and must be dropped. That is why c
    // still has 0 advertisements below.
    Row(2).viewAdsToUnlock();
    SongCatalog& songCatalog = *SongCatalog::ins;
    // The list is refreshed during the advertisement, so the row shows another song when the advertisement ends.
    std::swap(songCatalog.listSong[1], songCatalog.listSong[2]);
    FindFirst<ListSongController>()->PrepareListSong();
    FindFirst<ListSongController>()->reloadData();
    WatchAd(6);
    // The reward goes to the song that was asked for, not to the one that the row shows by now. It
    // is the first of two, so b is played but stays locked.
    EXPECT_EQ(PlayerDataPrefs::GetSongAdsUnlock(GameMode::FreePlay, "b"), 1);
    EXPECT_EQ(PlayerDataPrefs::GetSongAdsUnlock(GameMode::FreePlay, "c"), 0);
    EXPECT_FALSE(IsOpen("b"));
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");

    OpenSongs();
    ProvideAds(true);
    // After the swap above b stands in row 2. This is its second advertisement, so now it opens
    // for good.
    Row(2).viewAdsToUnlock();
    WatchAd(6);
    EXPECT_TRUE(IsOpen("b"));
}

TEST_F(SongRowTest, CoinsAreTakenOnceAndNeverBelowZero)
{
    OpenRows();
    // One coin less than the price of 30, the closest case that must be refused.
    PlayerDataPrefs::SetPlayerCoin(29);
    Row(1).OnClickUnlockByCoin();
    Seconds(0.5);
    EXPECT_FALSE(IsOpen("b"));
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 29);
    PlayerDataPrefs::SetPlayerCoin(30);
    Row(1).OnClickUnlockByCoin();
    CommonPopup::ins()->OnClickButton2();
    Seconds(0.5);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 30) << "a song must not be bought before the player confirms it";
    // The first round buys b for all 30 coins. The second asks for b again and must not pay twice,
    // and the third can't pay for c, so the coins end at 0.
    for (const int row : {1, 1, 2}) {
        Row(row).OnClickUnlockByCoin();
        CommonPopup::ins()->OnClickButton1();
    }
    Seconds(0.5);
    EXPECT_TRUE(IsOpen("b"));
    EXPECT_FALSE(IsOpen("c"));
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0);
    EXPECT_EQ(Scene(), "Game");
}

TEST_F(SongRowTest, ASongWithoutAPictureShowsNoneOfAnother)
{
    OpenRows();
    SongUI& row = Row(1);
    // The second song is a copy that differs only in its picture, so the two calls below act like
    // one row being reused while scrolling.
    const SongRef plain = row.song, pictured = std::make_shared<Song>(*plain);
    const SpriteRef usual = row.cover->sprite;
    pictured->modIcon = Resources::Load<Sprite>("covers/bram");
    for (const SongRef& song : {pictured, plain})
        row.SetInfo("", song, 0, 0, false, true, 0, {});
    // Without a usual picture the comparison below could pass with two empty sprites.
    EXPECT_TRUE(usual);
    EXPECT_EQ(row.cover->sprite, usual);
}

TEST_F(SongRowTest, AnEndedDownloadLeavesOtherSongsAlone)
{
    OpenRows();
    CreateObject("Downloads")->Add<DownloadManager>();
    SongUI& row = Row(1);
    // The first one needs no download, the second one can't be downloaded.
    const SongRef first = row.song, second = Row(2).song;
    second->isIncludeInBuild = false;
    // The download ends only after the row has changed to another song. Its end must not touch the
    // download button that the row now shows for second.
    row.StartDownloadSong(first);
    row.SetInfo("", second, 0, 0, false, true, 0, {});
    EXPECT_TRUE(row.downloadButton->IsActive());
    Seconds(0.2);
    EXPECT_FALSE(DownloadManager::Instance->IsDownloadingSong(*first));
    EXPECT_TRUE(row.downloadButton->IsActive());
    // The download starts in row 2, but row 1 shows the same song and must find out about it when
    // it is refreshed.
    Row(2).StartDownloadSong(second);
    row.RefreshCellView();
    EXPECT_TRUE(row.iconLoading->IsActive()) << "each row that shows the song must show its download";
    Seconds(0.2);
    // The download fails, so the button has to come back in place of the loading icon.
    EXPECT_TRUE(row.downloadButton->IsActive());
    EXPECT_FALSE(row.iconLoading->IsActive());
}

TEST_F(SongRowTest, AnAdvertisementPaysForADownload)
{
    OpenRows();
    CreateObject("Downloads")->Add<DownloadManager>();
    SongUI& row = Row(1);
    row.song->isIncludeInBuild = false;
    // In the first round there is no advertisement, so agreeing in the popup must not start a
    // download. In the second round the download starts once the advertisement is closed.
    for (bool hasAds : {false, true}) {
        OfferAds(hasAds);
        row.DownloadSong();
        ASSERT_TRUE(CommonPopup::ins()->IsShown());
        CommonPopup::ins()->OnClickButton1();
        EXPECT_FALSE(CommonPopup::ins()->IsShown());
        Frames(5);
        EXPECT_FALSE(DownloadManager::Instance->IsDownloadingSong(*row.song))
            << "must not start before the advertisement was watched";
        if (hasAds)
            FindFirst<LocalAdCard>()->OnBtnCloseClick();
        bool isOnItsWay = false;
        // The song can't be downloaded, so the attempt may end after a few frames. Looking at each
        // frame catches it, where one look at the end could miss it.
        for (int frame = 0; frame < 10; ++frame) {
            Frames();
            isOnItsWay |= DownloadManager::Instance->IsDownloadingSong(*row.song);
        }
        EXPECT_EQ(isOnItsWay, hasAds);
    }
    // From here on there are no advertisements, so a download that starts can only be using the
    // one watched before.
    EndAds();
    const SongRef song = row.song;
    auto press = [&] {
        row.DownloadSong();
        EXPECT_FALSE(CommonPopup::ins()->IsShown())
            << "after a failed download, the next try must not cost another advertisement";
        EXPECT_TRUE(DownloadManager::Instance->IsDownloadingSong(*song));
        Seconds(0.2);
    };
    // This attempt fails as well, and the paid download must still be left for the next one.
    press();
    song->isIncludeInBuild = true; // now the download succeeds
    press();
    // The download that succeeded has used up what was paid, so the popup asks again.
    row.DownloadSong();
    EXPECT_TRUE(CommonPopup::ins()->IsShown());
    CommonPopup::ins()->Hide();
}

TEST_F(SongRowTest, AnySongBuysOnlyWhatCanBePaid)
{
    OpenRows();
    ListSongController& list = *FindFirst<ListSongController>();
    // Takes away a, the only unlocked song. The random choice then has to buy one, and b moves up
    // to row 0.
    list.listSongs.erase(list.listSongs.begin());
    // Less than the price of 30, so nothing may be bought or started.
    PlayerDataPrefs::SetPlayerCoin(10);
    list.OnClickPlayRandomSong();
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Test");
    PlayerDataPrefs::SetPlayerCoin(40);
    list.OnClickPlayRandomSong();
    CommonPopup::ins()->OnClickButton2();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 40) << "a song must not be bought before the player confirms it";
    list.OnClickPlayRandomSong();
    CommonPopup::ins()->OnClickButton1();
    // Confirming costs 30 of the 40 coins. The row must show the song as unlocked at once, before
    // the scene changes.
    EXPECT_TRUE(IsOpen("b"));
    EXPECT_EQ(Row(0).songID, "b");
    EXPECT_TRUE(Row(0).isUnlocked);
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 10);
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Game");
}

TEST_F(SongRowTest, AnAdvertisedSongHasNothingToDownloadOrSet)
{
    Set(GameConfig::ENABLE_DOWNLOAD_SONG_BUTTON, 1);
    OpenRows();
    SongUI& row = Row(0);
    // A song outside the build would normally offer its download here, and a was unlocked, so only
    // the type ADS can be the reason that both buttons are hidden.
    row.song->isIncludeInBuild = false;
    row.song->songType = SongType::ADS;
    row.RefreshCellView();
    EXPECT_FALSE(row.downloadButton->IsActive());
    EXPECT_FALSE(row.songOption->IsActive());
}
