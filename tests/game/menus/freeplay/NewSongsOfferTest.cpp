/*
 * Checks the question that appears when a new song list has arrived: when it may be asked, and
 * what the open lists show after a yes or a no. BringNewSongs changes a copy of the current list,
 * gives it to SongCatalog and then calls the loader's onDownloadedSongData, upon which the popup
 * has to show. Button 1 takes the new songs and button 2 keeps the shown list. Tests that use this
 * helper must create a SongDataLoaderController first.
 */
#include "game/menus/freeplay/NewSongsOffer.h"

#include "engine/ui/Canvas.h"
#include "game/ads/AdsManager.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongDataLoaderController.h"
#include "game/levels/Weeks.h"
#include "game/menus/freeplay/SongOptionPopup.h"
#include "game/menus/weeks/ModListUI.h"
#include "game/menus/weeks/WeekSelect.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class NewSongsOfferTest : public MenuTest {
protected:
    ~NewSongsOfferTest() override
    {
        // Only some tests make a loader; it is destroyed here so that the next test starts without
        // one.
        if (SongDataLoaderController::ins)
            DestroyNow(&SongDataLoaderController::ins->GetObject());
    }

    /// Provides a new list of songs, without the second song and with a new week in front.
    static void BringNewSongs()
    {
        // Copies the list but shares the songs, so the erasing below leaves the catalogue's own
        // list as it is. From a, gone, c comes new, a, c, and a second call makes new, new, c of
        // that. At least two songs are needed.
        auto songs = std::make_shared<SongData>(*SongCatalog::ins->songData);
        songs->listSong.erase(songs->listSong.begin() + 1);
        auto added = std::make_shared<Song>(*songs->listSong[0]);
        added->id = added->weekId = "new";
        songs->listSong.insert(songs->listSong.begin(), added);
        SongCatalog::ins->TakeNewSongs(songs);
        SongDataLoaderController::ins->onDownloadedSongData();
        Frames(2);
        // A failed ASSERT only leaves this function; the test that called it goes on.
        ASSERT_TRUE(CommonPopup::ins()->IsShown());
    }
};

} // namespace

TEST_F(NewSongsOfferTest, WaitsForTheAnswerToAnotherQuestion)
{
    Make({"a:week1"});
    screen = Instantiate(Resources::Template("ui/Screen"));
    // Serves as the list that asks; its object is switched off at the end to show that nothing is
    // asked then.
    const Ref<Component> list = screen->Get<Canvas>();
    const Ref<CommonPopup> popup = CommonPopup::ins();
    int refreshed = 0;
    // While this question is open the offer has to wait, and the answer to it must not count as an
    // answer to the offer, so refreshed stays 0.
    popup->Show("", "Buy it?", "Yes", [] { CommonPopup::ins()->Hide(); });
    OfferNewSongs(list, [&] { ++refreshed; });
    Frames(2);
    EXPECT_EQ(popup->messageText->Text(), "Buy it?");
    popup->OnClickButton1();
    EXPECT_EQ(refreshed, 0);
    Frames(2);
    ASSERT_TRUE(popup->IsShown());
    popup->OnClickButton1();
    EXPECT_EQ(refreshed, 1);
    EXPECT_FALSE(popup->IsShown());

    ProvideAds(true); // the advertisement may pay for a song, and the question would cover its play
    AdsManager::ins->ShowRewardedAd({}, {}, {}, true);
    OfferNewSongs(list, [] {});
    Seconds(1);
    EXPECT_FALSE(popup->IsShown());
    WatchAd(7);
    Seconds(1); // its card fades away
    EXPECT_TRUE(popup->IsShown());
    popup->Hide();

    screen->SetActive(false);
    OfferNewSongs(list, [] {});
    Frames(2);
    EXPECT_FALSE(popup->IsShown()) << "must not ask while no list is shown";
}

TEST_F(NewSongsOfferTest, ListsThatStayLeadToWhatTheyShow)
{
    CreateObject("Loader")->Add<SongDataLoaderController>();
    Make({"a:w0", "gone:w1", "c:w2"});
    Weeks::ins->UnlockToWeek(2);
    PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, "gone", 1);
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (const SongRef& song : songCatalog.listAllSongs)
        song->isIncludeInBuild = true;
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickStoryMode();
    Seconds(1);
    BringNewSongs();
    CommonPopup::ins()->OnClickButton2();
    // The road still has w1 after the refusal, although its only song is gone from the new list.
    ModListUI::ins->scroller->ViewOf(1).As<WeekProgressionItem>()->OnClickWeekItem();
    EXPECT_EQ(WeekSelect::ins->currentWeek->Text(), "SINGERS OF W1");

    ModeSelectController::ins->OnClickFreePlay(); // this list opens with the new songs
    Seconds(0.5);
    EXPECT_EQ(Row(0).songID, "new");
    // This second call drops a, which is now second in the list, but the open list keeps showing
    // it.
    BringNewSongs();
    CommonPopup::ins()->OnClickButton2();
    EXPECT_EQ(Row(1).songID, "a");
    Row(1).Play();
    Seconds(3);
    ASSERT_EQ(Scene(), "Game");
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "a")
        << "the chosen song must be played, although the newest list lacks it";

    Open("ModeSelect5");
    EXPECT_EQ(songCatalog.GetSong("a"), nullptr);
}

TEST_F(NewSongsOfferTest, WhoWantsThemHasThemAtOnce)
{
    CreateObject("Loader")->Add<SongDataLoaderController>();
    Make({"a:w0", "gone:w1", "c:w2"});
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickFreePlay();
    Seconds(0.5);
    FreePlayController& songs = *ModeSelectController::ins->freePlayController;
    // Opens the tab of w1, whose only song is the one that BringNewSongs removes.
    songs.SelectListSong(ListSongController::MOD_SONGS, false, "w1", 0);
    BringNewSongs();
    CommonPopup::ins()->OnClickButton1();
    Seconds(0.5);
    EXPECT_EQ(songs.listSongController->currentTab, ListSongController::ALL_SONGS) << "the tab that was open is gone";
    const Ref<ListSongController> list = songs.listSongController;
    EXPECT_EQ(Ids(list->listSongs), "new a c");

    songs.SelectListSong(ListSongController::MOD_SONGS, false, "w0", 0);
    EXPECT_EQ(Ids(list->listSongs), "a");
    // The search finds c although the open tab is that of w0, so it looks beyond the open week.
    songs.tabHeaderController->searchInputField->SetText("c");
    EXPECT_EQ(Ids(list->listSongs), "c");
    BringNewSongs();
    CommonPopup::ins()->OnClickButton1();
    Seconds(0.5);
    EXPECT_EQ(Ids(list->listSongs), "c") << "the search must be kept";
    songs.tabHeaderController->searchInputField->SetText("");
    EXPECT_EQ(Ids(list->listSongs), "new new c") << "the week that was open is gone, so all songs must be listed";
    for (const TabRef& tab : songs.tabHeaderController->allTabs)
        EXPECT_NE(tab->modId, "w0");
}

TEST_F(NewSongsOfferTest, WaitsForTheOptionsOfASongThatMayBeGone)
{
    CreateObject("Loader")->Add<SongDataLoaderController>();
    Make({"a:w0", "gone:w1", "c:w2"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (const SongRef& song : songCatalog.listAllSongs)
        song->isIncludeInBuild = true;
    PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, "gone", 1);
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickFreePlay();
    Seconds(0.5);
    Row(1).OnClickCustomSongOptionPopup();
    Seconds(0.5);
    // Removes the song whose options are open. BringNewSongs can't be used, because it demands the
    // popup after two frames, and here the popup must wait until the options are closed.
    auto songs = std::make_shared<SongData>(*songCatalog.songData);
    songs->listSong.erase(songs->listSong.begin() + 1);
    songCatalog.TakeNewSongs(songs);
    SongDataLoaderController::ins->onDownloadedSongData();
    Seconds(0.5);
    EXPECT_FALSE(CommonPopup::ins()->IsShown());
    SongOptionPopup::ins->Hide();
    Seconds(0.5);
    EXPECT_TRUE(CommonPopup::ins()->IsShown());
}

TEST_F(NewSongsOfferTest, TheRoadFollowsAnotherOrderOfTheWeeks)
{
    Set(GameConfig::LIST_MOD_ID_SORTED, std::string());
    Make({"a:w0", "b:w1", "c:w2"});
    Open("ModeSelect5");
    ModeSelectController::ins->OnClickStoryMode();
    Seconds(1);
    ModeSelectController::ins->weekSelect->SetActive(false);
    // Puts w2 in front and leaves the others in their order, so the road becomes w2, w0, w1.
    GameConfig::LIST_MOD_ID_SORTED = "w2"; // as if a server changed the configuration
    // The same songs are given again, only to have the weeks sorted anew.
    SongCatalog::ins->TakeNewSongs(SongCatalog::ins->songData);
    ModeSelectController::ins->OnClickStoryMode();
    Seconds(1);
    ModListUI::ins->scroller->ViewOf(0).As<WeekProgressionItem>()->OnClickWeekItem();
    EXPECT_EQ(WeekSelect::ins->currentWeek->Text(), "SINGERS OF W2");
    const Ref<WeekProgressionItem> last = ModListUI::ins->scroller->ViewOf(2).As<WeekProgressionItem>();
    last->OnClickWeekItem();
    EXPECT_EQ(WeekSelect::ins->currentWeek->Text(), "SINGERS OF W1");
    EXPECT_EQ(last->weekId, "w1");
}
