/*
 * Checks which songs the free play list shows, in which order, and how the tab bar, search field,
 * rating animation and poster around it behave. Most tests build a small catalog with Make, open
 * the list and compare the ids of the listed songs, joined by spaces, with an expected string.
 * Catalog, settings and mode are mostly prepared before the list is opened, since opening reads
 * them; later changes need a reload or some frames to show. Some values, such as the language and
 * the overlay's time, live in statics or singletons and are put back by the test that changes
 * them.
 */
#include "engine/motion/Animator.h"
#include "game/data/SettingController.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"
#include "game/menus/freeplay/MusicPlayerScreen.h"
#include "game/menus/freeplay/NumberSprite.h"
#include "game/stage/atlas/AtlasImage.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Fixture that reads the list as one string of ids. Show and Search work through list, which is
// null until OpenList has run or the test has set it.
class SongListTest : public MenuTest {
protected:
    std::string Listed() const { return Ids(list->listSongs); }
    // Loads a tab directly, past the tab bar, and waits two frames before it reads the list.
    std::string Show(int tab, std::string_view mod = "")
    {
        list->loadListSong(tab, mod, 0);
        Frames(2);
        return Listed();
    }
    // Reads the result in the same frame, so OnSearchSong must have filled listSongs by the time
    // it returns.
    std::string Search(const std::string& text)
    {
        list->OnSearchSong(text);
        return Listed();
    }
    void OpenList() { list = OpenSongs().listSongController; }

    Ref<ListSongController> list;
};

} // namespace

TEST_F(SongListTest, EachTabHasItsSongs)
{
    Make({"a:week0", "b_1:week1", "b_2:week1", "c:week2", "d:week1"});
    // By date the order from old to new is b_1, a, c, b_2, and "soon" is no date at all. With a
    // limit of 4, d is the song that stays out of the news.
    const char* dates[] = {"01/05/2025", "01/01/2025", "01/09/2025", "01/07/2025", "soon"};
    for (size_t i = 0; i < 5; ++i)
        SongCatalog::ins->listSong[i]->createdDate = dates[i];
    PlayerDataPrefs::SetFavoriteSong("c", 1);
    Set(GameConfig::NUM_SONGS_NEW_IN_LIST, 4);
    OpenList();
    EXPECT_EQ(Show(ListSongController::ALL_SONGS), "a b_1 b_2 c d");
    EXPECT_EQ(Show(ListSongController::FAVOURITE_SONGS), "c");
    // Mod b comes first because of its newest song, and with all its songs.
    EXPECT_EQ(Show(ListSongController::NEWS_SONGS), "b_1 b_2 c a");
    EXPECT_EQ(Show(ListSongController::MOD_SONGS, "b"), "b_1 b_2");
    EXPECT_EQ(Show(ListSongController::MOD_SONGS, ""), "b_1 b_2");
    // The songs b_1 and b_2 are in week1 too, but they belong to mod b, so the week's own tab
    // holds only d.
    EXPECT_EQ(Show(ListSongController::MOD_SONGS, "week1"), "d");
    list->LoadListSongWeek(SongCatalog::ins->GetSong("c")->week);
    EXPECT_EQ(Listed(), "c");
    // A tab number that doesn't exist gives an empty list instead of the songs of the tab before.
    EXPECT_EQ(Show(99), "");
}

TEST_F(SongListTest, AHintStandsBeforeTheFirstSongToEarn)
{
    Make({"a:week0", "b:week0", "c:week0"});
    Set(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 2);
    OpenList();
    // The songs b and c are locked already, but without the story mode setting there is no hint.
    EXPECT_EQ(Show(ListSongController::ALL_SONGS), "a b c");
    Set(GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE, 1);
    EXPECT_EQ(Show(ListSongController::ALL_SONGS), "a text_notice b c");
    // The hint takes a place of its own in listSongs, so cell 1 is the hint with its own height
    // and b moves to cell 2.
    EXPECT_EQ(list->GetCellViewSize(*list->scroller, 1), 120);
    // The numbers skip the hint: cells 0, 2 and 3 show 1, 2 and 3.
    EXPECT_EQ(Row(0).indexTxt->Text() + Row(2).indexTxt->Text() + Row(3).indexTxt->Text(), "123");
    // With b open, the first locked song is c, so the hint moves down by one place.
    PlayerDataPrefs::SetSongUnlocked(GameMode::FreePlay, "b", 1);
    EXPECT_EQ(Show(ListSongController::ALL_SONGS), "a b text_notice c");
}

TEST_F(SongListTest, ASearchNarrowsTheLastOneAndForgetsOtherModes)
{
    Make({"moon:week0", "kite:week0", "owl:week0"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    // Each song matches "owl" through another field: moon by its name, kite by its singer and the
    // last one by its id.
    songCatalog.listSong[0]->songName = "Night Owl";
    songCatalog.listSong[1]->songName = "Kite";
    songCatalog.listSong[1]->singer = "Owls";
    OpenList();
    EXPECT_EQ(Search("ow"), "moon kite owl"); // by name, by singer, by id
    EXPECT_EQ(Search("owl"), "moon kite owl");
    // The accent is ignored, and only the singer "Owls" contains the final s.
    EXPECT_EQ(Search("òwls"), "kite");
    EXPECT_EQ(Search("kit"), "kite");
    EXPECT_EQ(Search("nothing"), "");
    // The text for an empty result must go away again once the search is cleared, as the next
    // lines check.
    EXPECT_TRUE(list->informText->IsActive());
    EXPECT_EQ(Search(""), "moon kite owl"); // the open tab
    EXPECT_FALSE(list->informText->IsActive());
    EXPECT_EQ(Show(ListSongController::FAVOURITE_SONGS), "");
    // The same text object explains an empty favourites tab, with other words than for a search.
    EXPECT_THAT(list->informText->Get<Label>()->Text(), testing::StartsWith("No favourites yet"));
    Show(ListSongController::ALL_SONGS);

    Search("owl");
    // Removes the song owl. The search for the same text must not start from the result it
    // remembers, or the removed song would still be listed; PrepareListSong has to drop that
    // result.
    songCatalog.listSong.pop_back();
    list->PrepareListSong();
    EXPECT_EQ(Search("owl"), "moon kite");
}

TEST_F(SongListTest, SingersAreFoundAsTheyAreRead)
{
    Make({"moon:week0", "kite:week0"});
    // The singer is stored in English only, so the katakana text below can match only through the
    // translated form of the name.
    SongCatalog::ins->listSong[1]->singer = "Bram & Pip";
    OpenList();
    const int before = SettingController::CurrentLanguage;
    SettingController::CurrentLanguage = 5;
    EXPECT_EQ(Search("ブラム"), "kite");
    EXPECT_EQ(Search("bram"), "kite") << "must be found by the English name too";
    // CurrentLanguage is static and would otherwise carry over into the tests that run later in
    // the same process.
    SettingController::CurrentLanguage = before;
}

TEST_F(SongListTest, PinnedModsComeFirstInTheirOwnOrder)
{
    Make({"t:week0", "a:week1", "b:week2", "c:week3"});
    auto icon = std::make_shared<Sprite>();
    // The song c and its week3 are left without a picture, to show that such a mod gets no tab.
    for (const SongRef& song : SongCatalog::ins->songData->listSong)
        song->opCharacterIcon = song->id == "c" ? nullptr : icon;
    Weeks::ins->BuildWeekRelationships();
    for (WeekInfo& week : Weeks::ins->weeksInfo)
        week.iconOP = week.weekId == "week3" ? nullptr : icon;
    FreePlayController& songs = OpenSongs();
    FreePlayTabHeaderControllerNew& bar = *songs.tabHeaderController;
    // Writes the bar as text: "|" for a separator, "." for a tab without a mod, otherwise the mod
    // id without its first four characters, with "!" if it is active. So an active "week2" becomes
    // "2!". Ids shorter than four characters would make substr throw.
    auto tabs = [&] {
        std::string text;
        for (const TabRef& tab : bar.shownTabs)
            text += tab->type == FreePlayTabHeaderControllerNew::TAB_SEPARATE ? "|"
                    : tab->modId.empty()                                      ? "."
                                         : tab->modId.substr(4) + (tab->active ? "!" : "");
        return text;
    };
    // The button acts on the mod that is open, so the mod must be selected first. It toggles: a
    // second call for the same mod takes the pin away.
    auto pin = [&](const char* mod) {
        songs.SelectListSong(ListSongController::MOD_SONGS, false, mod, 0);
        bar.OnClickPinModButton();
    };
    EXPECT_EQ(tabs(), "...||12"); // neither a week with only the tutorial nor a mod without a picture has a tab
    EXPECT_FALSE(bar.pinModButton->GetObject().IsActive());
    pin("week1");
    pin("week2");
    // A pinned mod stands between the separators and also keeps its place among all mods, so the
    // active week2 appears twice.
    EXPECT_EQ(tabs(), "...|12!|12!");
    pin("week1");
    // The first of these two calls unpins week1 and the second pins it again, now behind week2.
    // The order of the pins counts, not the order of the weeks.
    pin("week1");
    EXPECT_EQ(tabs(), "...|21!|1!2");
    // Three pins were made, for week1, week2 and week1 again, and each got the next number.
    // Unpinning does not give a number back.
    EXPECT_EQ(PlayerDataPrefs::GetModPinnedIndex(GameMode::FreePlay), 3);
    // Pins are kept for each mode, so the other mode knows nothing of them.
    EXPECT_EQ(PlayerDataPrefs::GetModPinStatus(GameMode::TwoJivler, "week1"), 0);

    bar.searchInputField->SetText("b");
    // Only week2 has a song that matches "b". It shows once as pinned and once among all mods,
    // without separators, plain tabs or an active mark.
    EXPECT_EQ(tabs(), "22");
    EXPECT_FALSE(bar.pinModButton->GetObject().IsActive())
        << "must be hidden during a search, when no mod is open that could be pinned";
    bar.searchInputField->SetText("");
    EXPECT_EQ(tabs(), "...|21!|1!2");
    EXPECT_TRUE(bar.pinModButton->GetObject().IsActive());

    songs.SelectListSong(ListSongController::MOD_SONGS, false, "week3", 0); // opens a mod that has no tab
    EXPECT_FALSE(bar.pinModButton->GetObject().IsActive());
    // The click comes although the button is hidden, and the tabs compared below must show no pin
    // for week3.
    bar.OnClickPinModButton();

    // The song a was the only one of week1, so both tabs of that mod must go, the pinned one
    // included.
    std::erase_if(SongCatalog::ins->listSong, [](const SongRef& song) { return song->id == "a"; });
    bar.LoadListTabHeader(ListSongController::ALL_SONGS, "");
    EXPECT_EQ(tabs(), "...|2|2") << "a mod without songs must have no tab";
}

TEST_F(SongListTest, TheChosenTabStaysInSightWhenThePinComes)
{
    Make({"a:w1", "b:w2", "c:w3", "d:w4", "e:w5", "f:w6", "g:w7", "h:w8"});
    for (WeekInfo& week : Weeks::ins->weeksInfo)
        week.iconOP = std::make_shared<Sprite>();
    FreePlayController& songs = OpenSongs();
    const FreePlayTabHeaderControllerNew& bar = *songs.tabHeaderController;
    const int last = int(bar.shownTabs.size()) - 1;
    // Makes sure that the last tab is out of sight at first; otherwise the check at the end would
    // pass without any scrolling.
    EXPECT_LT(bar.scroller->LastVisible(), last);
    songs.SelectListSong(ListSongController::MOD_SONGS, false, "w8", 0);
    Seconds(0.1);
    EXPECT_EQ(bar.scroller->LastVisible(), last);
}

TEST_F(SongListTest, AClosedSearchLeavesTheWholeList)
{
    Make({"a:week0", "b:week0"});
    FreePlayController& songs = OpenSongs();
    list = songs.listSongController;
    songs.tabHeaderController->OpenSearchContainer();
    songs.tabHeaderController->searchInputField->SetText("nothing");
    Frames(2);
    EXPECT_EQ(Listed(), "");
    // Clicks the real button instead of calling a method, so its wiring is tested too. The search
    // text must be dropped with it, or the list would stay empty.
    songs.tabHeaderController->closeSearchButton->Get<Button>()->Click();
    Frames(2);
    EXPECT_EQ(Listed(), "a b");
    EXPECT_FALSE(songs.tabHeaderController->isSearching);
}

TEST_F(SongListTest, ANewBestRatingIsShownOnceWhereverTheSongStands)
{
    // With 30 songs, number 20 is out of sight at the top, so the list has to scroll there by
    // itself before ViewOf finds a row for it.
    std::vector<std::string> many;
    for (int i = 0; i < 30; ++i)
        many.push_back("song" + std::to_string(i) + ":week1");
    Make(many);
    DataTransaction& play = DataTransaction::Instance();
    play.ratingLevelFreeplayBefore = Rating::Good;
    play.ratingLevelFreePlay = Rating::Excellent;
    ModeChoice& modeChoice = *ModeChoice::ins;
    play.difficultModeFreePlay = modeChoice.gameDifficultMode;
    play.songIdNewRatingFreePlay = "song20";
    // The saved rating is already the new one, as after a play. The row must take the old one from
    // DataTransaction and show it until the animation changes it.
    PlayerDataPrefs::TrySetRating("song20", modeChoice.gameDifficultMode, int(Rating::Excellent), GameMode::FreePlay);
    SceneLoading& overlay = *SceneLoading::Instance();
    // A longer overlay leaves time to look at the row while it is still covered. The usual value
    // is put back below, because the overlay is shared with other tests.
    const float usual = std::exchange(overlay.animTime, 0.6f);
    overlay.StartLoading();
    OpenList();
    ASSERT_TRUE(list->scroller->ViewOf(20));
    EXPECT_FALSE(Row(20).animRatingImage->GetObject().IsActive()) << "must wait until the loading overlay is gone";
    Seconds(0.5);
    overlay.animTime = usual;
    EXPECT_TRUE(Row(20).animRatingImage->GetObject().IsActive());
    // The old rating and the waiting greeter come first; the new rating and "Yay" follow after the
    // next wait.
    EXPECT_EQ(Row(20).ratingImage->sprite, Row(20).ratingSprites[size_t(Rating::Good)]);
    const Ref<Animator> greeter = list->freeplayBoyfriendAnim->Get<Animator>();
    EXPECT_EQ(greeter->CurrentState().name, "Prepare");
    Seconds(1.5);
    EXPECT_EQ(Row(20).ratingImage->sprite, Row(20).ratingSprites[size_t(Rating::Excellent)]);
    EXPECT_EQ(greeter->CurrentState().name, "Yay");
    EXPECT_GT(greeter->Get<Animate::AtlasImage>()->frame, 70);
    // Clearing the rating is what makes the animation run once only: opening the list again finds
    // nothing new.
    EXPECT_EQ(play.ratingLevelFreePlay, Rating::None);

    // Starts the animation by hand and changes the difficulty while it runs. The song has no
    // rating for the new difficulty, so the end of the animation must not bring the picture back.
    Row(20).DisplayRatingAnimation({}, int(Rating::Excellent));
    modeChoice.gameDifficultMode = Difficulty::hell;
    Seconds(1.5);
    EXPECT_FALSE(Row(20).ratingImage->GetObject().IsActive())
        << "must be hidden after the player has chosen another difficulty";
}

TEST_F(SongListTest, EachModeComesBackToItsTabAndPlace)
{
    std::vector<std::string> many;
    for (int i = 0; i < 40; ++i)
        many.push_back("song" + std::to_string(i) + ":week1");
    Make(many);
    FreePlayController& songs = OpenSongs();
    List& list = *songs.listSongController->scroller;
    songs.SelectListSong(ListSongController::MOD_SONGS, false, "week1", 0);
    Frames(2);
    list.JumpTo(20);
    for (int visit = 0; visit < 3; ++visit) { // the position must not move at any visit
        songs.GetObject().SetActive(false);
        Frames(2);
        songs.GetObject().SetActive(true);
        Frames(3);
        EXPECT_EQ(list.FirstVisible(), 20);
        EXPECT_EQ(songs.listSongController->currentTab, ListSongController::MOD_SONGS);
    }
    songs.GetObject().SetActive(false);
    // Another mode has its own remembered tab and place. This one was not visited before, so it
    // starts with all songs at the top.
    SongCatalog::ins->SetGameMode(GameMode::PracticeFreePlay);
    songs.GetObject().SetActive(true);
    Frames(3);
    EXPECT_EQ(list.FirstVisible(), 0);
    EXPECT_EQ(songs.listSongController->currentTab, ListSongController::ALL_SONGS);

    // Clicking the open tab again scrolls to the top, then to the end.
    for (int first : {0, 34, 0}) {
        // The first click finds the list at the top and leaves it there. The second goes to the
        // end, where 34 is the first of the 40 songs still in sight, and the third returns to the
        // top.
        songs.SelectListSong(ListSongController::ALL_SONGS, false, "", 0);
        EXPECT_EQ(list.FirstVisible(), first);
    }
}

TEST_F(SongListTest, WebSongsAppearWhenTheirListComes)
{
    Make({"a:week0"});
    // Emptied before the list opens, as if the web list had not arrived yet.
    SongCatalog::ins->listSongsHtml5.clear();
    ModeChoice::ins->gameMode = GameMode::FreePlayHtml5;
    OpenList();
    EXPECT_EQ(Listed(), "");
    // The test calls no reload after this, so the list has to notice the new songs by itself
    // within the wait. The bannerId serves as the song id.
    EXPECT_TRUE(SongCatalog::ins->MakeListSongHtml5FromText(R"([{"bannerId": "x"}, {"bannerId": "y"}])"));
    Seconds(0.2);
    EXPECT_EQ(Listed(), "x y");
}

TEST_F(SongListTest, DigitsArePackedToTheFront)
{
    Ref<Object> object = CreateObject("Number");
    Ref<NumberSprite> number = object->Add<NumberSprite>();
    // One sprite for each digit, so the position of a sprite in numberSprites is the digit it
    // stands for.
    for (int i = 0; i < 10; ++i) {
        number->numberSprites.push_back(std::make_shared<Sprite>());
    }
    for (int i = 0; i < 3; ++i)
        number->numberImages.push_back(CreateObject("Digit", object)->Add<Image>());
    // Reads the active images from first to last and turns each sprite back into its digit. A
    // sprite that isn't in the list would give position 10 and so ':' instead of a digit.
    auto shown = [&](int value) {
        number->SetNumber(value);
        std::string digits;
        for (const Ref<Image>& image : number->numberImages)
            if (image->GetObject().IsActive())
                digits += char(
                    '0' + (std::ranges::find(number->numberSprites, image->sprite) - number->numberSprites.begin()));
        return digits;
    };
    EXPECT_EQ(shown(120), "120");
    EXPECT_EQ(shown(7), "7");
    // Three images can't hold 1234, so the largest number that fits is shown. Zero and negative
    // numbers show no digit.
    EXPECT_EQ(shown(1234), "999");
    EXPECT_EQ(shown(0) + shown(-5), "");
}

TEST_F(SongListTest, ThePosterGivesWayToWhoeverComesBeforeIt)
{
    Make({"a:week1"});
    FreePlayController& songs = OpenSongs();
    // Waits half a second before each look, so that the poster has time to come or go after the
    // step before.
    const auto isThere = [&songs] {
        Seconds(0.5);
        return songs.poster->IsActive();
    };
    EXPECT_TRUE(isThere());
    songs.listSongController->freeplayBoyfriendAnim->PlayAnimation("Yay");
    EXPECT_FALSE(isThere());
    // The poster returns by itself when the greeter's "Yay" is over.
    Seconds(3);
    EXPECT_TRUE(isThere());
    MusicPlayerScreen& player = *MusicPlayerScreen::ins;
    player.OnClickButtonShow();
    EXPECT_FALSE(isThere());
    player.OnClickButtonHide();
    EXPECT_TRUE(isThere()) << "the poster must come back when the music player is folded";
    player.OnClickButtonShow();
    // Hides the player while it is unfolded, without folding it first; the poster must come back
    // this way as well.
    player.Hide();
    EXPECT_TRUE(isThere());
}
