/*
 * Checks the screen on which a player chooses a week: the pages with songs and stage, the list of
 * weeks beside them with its search, and the week that is offered first. A test makes its songs
 * and unlocks weeks, then opens the screen through the mode menu as a player would. The selected
 * week is shared state that the page, the list and the start button must agree on, so tests change
 * it from one side and read it from another. Helpers turn the rows and song names into short
 * texts.
 */
#include "game/menus/weeks/WeekSelect.h"

#include "engine/ui/ArrowKeys.h"
#include "engine/ui/ScrollView.h"
#include "game/levels/IWeekBanners.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/weeks/ModListUI.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/menus/MenuTest.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class WeekSelectTest : public MenuTest {
protected:
    WeekSelectTest() { Set(GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK, 0); }

    // Goes through the mode menu and not straight to the screen, because the menu's click decides
    // which week is offered. The second lets the opening settle before a test looks at it.
    static void OpenWeeks()
    {
        Open("ModeSelect5");
        ModeSelectController::ins->OnClickStoryMode();
        Seconds(1);
    }
    static WeekSelect& Screen() { return *WeekSelect::ins; }
    static ModListUI& Road() { return *ModListUI::ins; }

    /// Returns the week numbers of the rows. The selected week is in brackets.
    static std::string Rows()
    {
        // The numbers are joined without a separator, so the text is clear only while weeks have
        // one digit. Rows stand in list order: "[0]132" means 0, 1, 3, 2.
        std::string text;
        for (const WeekInfo& row : Road().rows)
            text += row.week == Road().selectedWeek ? fmt::format("[{}]", row.week) : std::to_string(row.week);
        return text;
    }
    static std::string Tracks()
    {
        std::string text;
        for (const Ref<Label>& track : Screen().listTracks)
            if (track->GetObject().IsActiveInTree())
                text += std::string(track->Text()) + " ";
        return text;
    }
    static std::string Search(const std::string& text)
    {
        // No frame passes between typing and reading the rows, so the search must take effect at
        // once.
        Road().searchInputField->SetText(text);
        return Rows();
    }
};

} // namespace

TEST_F(WeekSelectTest, OnlyNamesThatAreTooLongMove)
{
    Make({"long:w0", "short:w0", "next:w1"});
    SongCatalog::ins->listSong[0]->songName = "The Night the Lanterns of the Harbour Sang Along with Everybody in Town";
    SongCatalog::ins->listSong[1]->songName = SongCatalog::ins->listSong[2]->songName = "Short";
    Weeks::ins->UnlockToWeek(1);
    OpenWeeks();
    auto place = [](size_t track) { return Screen().listTracks[track]->GetTransform().Shape()->anchoredPosition.x; };
    Screen().SelectWeek(0);
    Seconds(1);
    // The first second may include a pause before the name moves, so the distance is measured over
    // the second one.
    const float before = place(0);
    Seconds(1);
    EXPECT_LT(place(0), before - 50);
    EXPECT_EQ(place(1), 0);
    // The song of w1 is shown by the same label that has just moved the long name. Its offset must
    // go back to 0, or the short name would stand out of place.
    Screen().SelectWeek(1);
    Seconds(2);
    EXPECT_EQ(place(0), 0) << "another name in the same row must not start moved";
}

TEST_F(WeekSelectTest, TellsWhereAWeekGoesOn)
{
    Make({"a:w0", "b:w0", "c:w1"});
    Weeks::ins->UnlockToWeek(1);
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.listSong[1]->songName = "Bees";
    SongRun::ins->StartGame(GameMode::StoryMode, "a", false);
    // The run is kept at "b", the song after "a", so w0 has a place to go on from and w1 has none.
    SongRun::ins->KeepRun(songCatalog.GetNextSong());
    OpenWeeks();
    Screen().SelectWeek(1);
    EXPECT_TRUE(Screen().start->atStart->IsActive());
    EXPECT_FALSE(Screen().start->halfWay->IsActive());
    Screen().SelectWeek(0);
    EXPECT_FALSE(Screen().start->atStart->IsActive());
    EXPECT_TRUE(Screen().start->halfWay->IsActive());
    EXPECT_EQ(Screen().start->song->Text(), "goes on with Bees");
    // The start button must go on at the kept song. Starting the week from its beginning would
    // make "a" the current song.
    ModeSelectController::ins->OnClickStartStoryMode();
    Seconds(3);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
}

TEST_F(WeekSelectTest, AfterANewStartThePlayersWeekIsOffered)
{
    const std::vector<std::string> songs = {"a:w0", "b:w0", "c:w1", "d:w2"};
    // The level objects are destroyed and made again from the same songs, so the offered week has
    // to come from stored progress and not from what the old objects remembered.
    auto offered = [&] { // after a restart of the program
        DestroyNow(&LevelController::ins->GetObject());
        Make(songs);
        OpenWeeks();
        return Weeks::ins->currentWeek;
    };
    Make(songs);
    Weeks::ins->UnlockToWeek(2);
    EXPECT_EQ(offered(), 2) << "must be the last unlocked week";
    // The run in w0 is kept at hard, and then the general choice is changed to easy. The two
    // values differ, so the checks below can tell which one the screen uses.
    ModeChoice::ins->ChooseDifficulty(Difficulty::hard);
    SongRun::ins->StartGame(GameMode::StoryMode, "a", false);
    SongRun::ins->KeepRun(SongCatalog::ins->GetNextSong());
    ModeChoice::ins->ChooseDifficulty(Difficulty::easy);
    // A kept run comes before the last unlocked week: w0 is offered although w2 is open.
    EXPECT_EQ(offered(), 0);
    EXPECT_EQ(Screen().difficulty->currentDifficultMode, Difficulty::hard);
    Screen().NextWeek();
    // w1 has no run, so the player's general choice shows again. Back in w0 the run's own
    // difficulty must return and be used for the start.
    EXPECT_EQ(Screen().difficulty->currentDifficultMode, Difficulty::easy);
    Screen().PrevWeek();
    ModeSelectController::ins->OnClickStartStoryMode();
    Seconds(3);
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hard);
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");

    SongRun::ins->FinishWeek();
    // w2 was unlocked from the beginning, so the result 1 shows that the finished week's follower
    // is preferred to the last unlocked week.
    EXPECT_EQ(offered(), 1) << "must be the week after the finished one";
}

TEST_F(WeekSelectTest, WhoLeavesAPlayComesBackToItsWeek)
{
    Make({"a:w0", "b:w1", "c:w2"});
    Weeks::ins->UnlockToWeek(2);
    // Both weeks lie before the last unlocked one, w2, so falling back to that one would fail. The
    // run is started but no next song is kept: the started week alone must be remembered.
    for (const int week : {0, 1}) {
        SongRun::ins->StartGame(GameMode::StoryMode, SongCatalog::ins->GetWeekSong(week).front()->id, false);
        OpenWeeks();
        EXPECT_EQ(Weeks::ins->currentWeek, week);
    }
}

TEST_F(WeekSelectTest, ThePlayerPagesThroughTheWeeks)
{
    Make({"tutorial:w0", "a:w0", "b:w1", "c:w2"});
    // The names are set to the ids so that the expected song lists can be written down directly.
    for (const SongRef& song : SongCatalog::ins->listSong)
        song->songName = song->id;
    Weeks::ins->UnlockToWeek(1);
    OpenWeeks();
    EXPECT_EQ(Weeks::ins->currentWeek, 1) << "must be the last unlocked week";
    struct Case {
        // A plain function pointer is enough, because the steps reach the screen through static
        // helpers and capture nothing.
        void (*act)();
        int week;
        const char *tracks, *title;
        bool isOpen;
    };
    // The steps build on each other and start at week 1: back to 0, back over the beginning to 2,
    // on over the end to 0, then 1 and 2 by direct choice. Week 2 is locked, so it can be looked
    // at but has no start button.
    const Case cases[] = {
        {[] { Screen().PrevWeek(); }, 0, "tutorial a ", "SINGERS OF W0", true},
        {[] { Screen().PrevWeek(); }, 2, "c ", "SINGERS OF W2", false},
        {[] { Screen().NextWeek(); }, 0, "tutorial a ", "SINGERS OF W0", true},
        {[] { Road().OnClickWeekItem(1); }, 1, "b ", "SINGERS OF W1", true},
        {[] { Screen().SelectWeek(2); }, 2, "c ", "SINGERS OF W2", false},
    };
    for (const Case& step : cases) {
        step.act();
        EXPECT_EQ(Weeks::ins->currentWeek, step.week);
        EXPECT_EQ(Road().selectedWeek, step.week);
        EXPECT_EQ(Tracks(), step.tracks);
        EXPECT_EQ(Screen().currentWeek->Text(), step.title);
        EXPECT_EQ(Screen().gStartGame->IsActive(), step.isOpen);
        EXPECT_EQ(Screen().gLockWeek->IsActive(), !step.isOpen);
    }
}

TEST_F(WeekSelectTest, EachDirectionOpensAtAWeekThatCanBePlayed)
{
    Make({"a:w0", "b:w1", "c:w2"});
    Weeks::ins->UnlockToWeek(1);
    // w2 is opened for one direction of play only. In the other direction w1 is the last week that
    // can be played.
    Weeks::ins->UnlockWeek(2, GameMode::StoryMode);
    OpenWeeks();
    EXPECT_EQ(Weeks::ins->currentWeek, 2);
    for (const bool isWanted : {false, true}) {        // a link to a locked week still shows it
        ModeSelectController::ins->OnCloseSubScreen(); // or the story's weeks open again
        // The selection left over from the first direction is put back before each round. Without
        // a wish for it the screen must move to w1; with one it must stay at w2 and show no start
        // button.
        Weeks::ins->currentWeek = 2;
        Weeks::ins->isWeekWanted = isWanted;
        Open("ModeSelect5");
        ModeSelectController::ins->OnClickStoryModeNoteUp();
        Seconds(1);
        EXPECT_EQ(Weeks::ins->currentWeek, isWanted ? 2 : 1);
        EXPECT_EQ(Screen().gStartGame->IsActive(), !isWanted);
    }
}

TEST_F(WeekSelectTest, ThePlaceBelongsToTheWeekThatIsShown)
{
    Make({"a:w0", "b:w1", "c:w2", "d:w3"});
    // w0, w1 and w2 get a stage template of their own with their name as the place, and w3 gets
    // none, so that it has to use the default.
    for (const char* week : {"w0", "w1", "w2"})
        ASSERT_TRUE(WriteFile(folder / fmt::format("content/weekselect/{0}.template", week),
                              fmt::format("{0}  from=weekselect/Default\n    +Place/Label  text=\"{0}\"\n", week)));
    auto name = [] { return Screen().currentItem->placeName->Text(); };
    OpenWeeks();
    EXPECT_TRUE(Screen().currentItem->GetObject().name.starts_with("w0"));
    Screen().NextWeek();
    Frames(2);
    EXPECT_EQ(name(), "w1") << "must change with the songs, earlier than the stage";
    EXPECT_TRUE(Screen().currentItem->GetObject().name.starts_with("w0"));
    // Going back before the stage was exchanged must restore the name as well, although the
    // picture never changed.
    Screen().PrevWeek();
    Frames(2);
    EXPECT_EQ(name(), "w0");
    // Three steps forward and one back from w0 end at w2. The quick steps must not leave a stage
    // of a week that was only passed.
    Screen().NextWeek();
    Screen().NextWeek();
    Screen().NextWeek();
    Frames(2);
    Screen().PrevWeek();
    Seconds(1);
    EXPECT_TRUE(Screen().currentItem->GetObject().name.starts_with("w2"));
    EXPECT_LT(Screen().curtain->Alpha(), 1);
    EXPECT_EQ(Screen().tWeekItemHolder->ChildCount(), 2u)
        << "must hold the week's picture and the hidden default picture";
    Screen().NextWeek();
    Seconds(1);
    EXPECT_EQ(Screen().currentItem, Screen().defaultItem) << "this week has no template";
}

TEST_F(WeekSelectTest, PagesOfAdvertisementsFollowTheLastWeek)
{
    struct Banners : Managed, IWeekBanners {
        int shown = -1;
        int Count() const override { return 2; }
        std::string Show(int index) override
        {
            shown = index;
            // Page 0 has no title, which marks it as a page with nothing to show. Page 1 has one.
            return index == 1 ? "More games" : "";
        }
    } banners;
    Make({"a:w0", "b:w1"});
    Set(GameConfig::DOWNLOAD_WEEK_ENABLE, 1);
    // The download button is offered for songs that aren't part of the build, so this lets it
    // appear on the real weeks.
    for (const SongRef& song : SongCatalog::ins->listSong)
        song->isIncludeInBuild = false;
    OpenWeeks();
    IWeekBanners::current = &banners;
    Weeks& weeks = *Weeks::ins;
    // Weeks 0 and 1 are followed by the two pages as weeks 2 and 3, so week 3 is page 3 - 2 = 1.
    EXPECT_EQ(weeks.GetMaxWeek(), 3);
    EXPECT_TRUE(Screen().btnDownloadWeek->IsActive());
    Screen().PrevWeek();
    EXPECT_EQ(weeks.currentWeek, 3);
    EXPECT_EQ(Screen().currentWeek->Text(), "MORE GAMES");
    EXPECT_FALSE(Screen().btnDownloadWeek->IsActive()) << "must be hidden on a page without songs";
    Screen().PrevWeek();
    EXPECT_EQ(weeks.currentWeek, 1) << "must skip a page that has nothing to show";
    EXPECT_TRUE(Screen().btnDownloadWeek->IsActive());
    // Page 1 was shown before, so the screen must have called Show(-1) when it went back to a real
    // week.
    EXPECT_EQ(banners.shown, -1);
}

TEST_F(WeekSelectTest, ModsOpenIntoTheirWeeks)
{
    // The part of the id before the underscore is the mod. A has weeks 0, 1 and 3, and B has week
    // 2, so an open A puts week 3 before week 2.
    Make({"A_1:w0", "A_2:w1", "B_1:w2", "A_3:w3"});
    OpenWeeks();
    EXPECT_EQ(Rows(), "[0]132") << "the mod of the selected week must be open";
    // The clicks build on each other. A closed mod keeps the row of its first week, so after the
    // last click week 1 is still selected but has no row, and no brackets are shown.
    const std::pair<int, const char*> clicks[] = {
        {0, "[0]2"},   // clicked again: its mod closes
        {2, "0[2]"},   //
        {3, "01[3]2"}, // clicked from another mod: its mod opens
        {0, "[0]132"}, // its mod is open, so it is only selected
        {1, "0[1]32"}, {1, "02"},
    };
    for (auto [week, rows] : clicks) {
        Road().OnClickWeekItem(week);
        EXPECT_EQ(Rows(), rows) << week;
    }
}

TEST_F(WeekSelectTest, SongsLeadToTheirWeeks)
{
    Make({"a:w0", "owl:w1", "owls:w1", "b:w2"});
    SongCatalog::ins->listSong[3]->singer = "Owl and Pip";
    OpenWeeks();
    // Capital letters don't matter, and singers are searched too: w1 is found by its song ids and
    // w2 by its singer. w1 has two matching songs but one row. Week 0 isn't found, so the
    // selection moves to 1.
    EXPECT_EQ(Search("OWL"), "[1]2") << "the start button must belong to a week in the list";
    EXPECT_EQ(Weeks::ins->currentWeek, 1);
    EXPECT_EQ(Search("owlet"), "");
    EXPECT_TRUE(Road().nothingFound->IsActive());
    EXPECT_FALSE(Road().requestSongButton->IsActive()) << "must be hidden without a link to the store";
    Set(GameConfig::STORE_URL, "https://rvx.example/store/");
    // The text differs from the one before, so the search runs again and sees the new link.
    EXPECT_EQ(Search("owlets"), "");
    EXPECT_FALSE(Road().nothingFound->IsActive());
    EXPECT_TRUE(Road().requestSongButton->IsActive());
    Road().OnClickRequestSongButton();
    EXPECT_TRUE(CommonPopup::ins()->IsShown());
    CommonPopup::ins()->Hide();
    // Clearing the text brings back the whole list and week 0, although the first search had moved
    // the selection to 1.
    EXPECT_EQ(Search(""), "[0]12");
    EXPECT_FALSE(Road().requestSongButton->IsActive());

    Search("owls");
    ModeSelectController::ins->weekSelect->SetActive(false);
    ModeSelectController::ins->OnClickStoryMode();
    EXPECT_EQ(Rows(), "[0]12") << "the search must be cleared when the player leaves the screen";
    EXPECT_EQ(Road().searchInputField->Text(), "");

    Search("OWL");
    // Backwards from 1 comes week 0, which wasn't found, so the step goes round to 2.
    Screen().PrevWeek();
    EXPECT_EQ(Rows(), "1[2]") << "weeks that weren't found must be skipped";
}

TEST_F(WeekSelectTest, TheArrowKeysGoFromUnlockingToStartingButNotBack)
{
    Make({"a:w0", "b:w1"});
    OpenWeeks();
    // The marker needs a frame object to show what is marked, so the test supplies both.
    CreateObject("Keys")->Add<ArrowKeys>()->frame = CreateObject("frame");
    Screen().SelectWeek(1);
    ArrowKeys::GoTo(Screen().gLockWeek->GetInChildren<Button>());
    // w0 is open and w1 is locked. The mark may move from the unlock button to the start button,
    // but on the way back it must disappear and not land on the unlock button.
    Screen().PrevWeek();
    EXPECT_EQ(ArrowKeys::Marked(), Screen().start->Get<Button>());
    Screen().NextWeek();
    Seconds(0.1);
    EXPECT_FALSE(ArrowKeys::Marked()) << "unlocking has a price, so players must mark that button themselves";
}

TEST_F(WeekSelectTest, EachWeekStandsOnceBesideWhatWasFound)
{
    Make({"A_1:w0", "A_2:w1", "A_3:w2"});
    SongCatalog::ins->listSong[0]->singer = SongCatalog::ins->listSong[1]->singer = "Owl";
    OpenWeeks();
    EXPECT_EQ(Search("owl"), "[0]1");
    // Week 2 doesn't match the search but is chosen directly, so it gets a row too. Weeks 0 and 1
    // must not appear a second time when it joins them.
    Screen().SelectWeek(2);
    EXPECT_EQ(Rows(), "0[2]1");
}

TEST_F(WeekSelectTest, TheLessonIsFoundInItsSingersWeek)
{
    Make({"tutorial:w0", "a:w0"});
    SongCatalog::ins->listSong[0]->singer = "Teacher";
    SongCatalog::ins->listSong[1]->singer = "Star";
    // The singers were changed after Make, so the infos about the weeks are computed again before
    // the screen opens.
    Weeks::ins->weeksInfo = Weeks::ins->GetWeekInfos();
    OpenWeeks();
    EXPECT_EQ(Search("tut"), "[0]");
    // The search matches the lesson, but the row is named after the singer of the other song in
    // that week.
    EXPECT_EQ(Road().rows.front().weekName, "Star");
}

TEST_F(WeekSelectTest, ALongRoadNeedsNoMoreNodes)
{
    std::vector<std::string> songs;
    for (int week = 0; week < 60; ++week)
        songs.push_back(fmt::format("s{0}:w{0}", week));
    Make(songs);
    OpenWeeks();
    // Each pair is a selected week and the last row then visible. In the middle two more rows
    // follow the selection, at the end none can, and the step from 59 to 30 checks scrolling
    // backwards.
    const std::pair<int, int> lastRows[] = {{1, 4}, {10, 12}, {59, 59}, {30, 32}};
    for (auto [week, last] : lastRows) {
        Screen().SelectWeek(week);
        Seconds(1);
        EXPECT_EQ(Road().scroller->LastVisible(), last) << week;
        // A fatal check, because the next line uses the view.
        ASSERT_TRUE(Road().scroller->ViewOf(week));
        EXPECT_TRUE(Road().scroller->ViewOf(week).As<WeekProgressionItem>()->isSelected);
    }
    // Sixty rows must share a few nodes that are used again while scrolling.
    EXPECT_LE(Road().scroller->View()->content->ChildCount(), 8u);
}
