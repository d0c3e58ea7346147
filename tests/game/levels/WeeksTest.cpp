/*
 * Checks which weeks of songs are open, which week follows which, and how a run passes through
 * them in the story, with rising notes, as a try and in an event. A test builds its songs with
 * Make or MakeGraph first, because the controllers behind the `ins` pointers exist from then on.
 * It then starts a run, lets PlayOn finish song after song, and asks Open which weeks the run has
 * opened. Progress lives in the controllers and in the stored settings, so the order of these
 * steps matters.
 */
#include "game/levels/Weeks.h"

#include "engine/base/Settings.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class WeeksTest : public LevelTest {
protected:
    // With 0, a fresh list begins with one open week. Tests of large groups assign the value
    // directly, since Set has already kept the original for the end of the test.
    WeeksTest() { Set(GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK, 0); }

    /// Makes songs and links their weeks: "a>b,c" means that b and c follow a.
    void MakeGraph(const std::vector<std::string>& songs, const std::vector<std::string>& links)
    {
        Make(songs);
        for (const std::string& link : links) {
            WeekRelationship week;
            // Week ids have one letter here, so the followers in "a>b,c" stand at 2 and 4. "c>"
            // has none and gives a relationship with an empty list, which ends the way there. A
            // week without any link is followed by the next one of the list instead.
            week.weekId = link.substr(0, 1);
            for (size_t i = 2; i < link.size(); i += 2)
                week.nextWeeksIdCanUnlock.push_back(link.substr(i, 1));
            week.nextWeeksId = week.nextWeeksIdCanUnlock;
            SongCatalog::ins->songData->weeksRelationships.push_back(std::move(week));
        }
        // The links were added after Make, so the weeks must be prepared again to take them in.
        SongCatalog::ins->PrepareListSong(SongCatalog::ins->songData);
    }

    /// Plays songs until the run is over. Returns their ids, with "!" after the last song of each week, and how the run
    /// ended.
    static std::string PlayOn()
    {
        std::string played;
        // The limit turns an endless run into a result that can be compared; the longest run
        // expected here has seven songs.
        for (int i = 0; i < 20; ++i) {
            played += SongCatalog::ins->GetCurrentSong()->id + (SongRun::ins->IsClearWeek() ? "! " : " ");
            // Must come before NextSong, because finishing a week is what opens the one after it.
            SongRun::ins->FinishWeek();
            SongRef next = SongRun::ins->NextSong();
            // No next song gives "out". Being offered the current song once more gives "again", as
            // after e1 at the end of FiveWeeks.
            if (!next || next == SongCatalog::ins->GetCurrentSong())
                return played + (next ? "again" : "out");
            SongRun::ins->ContinueGame(ModeChoice::ins->gameMode, next->id, SongRun::ins->IsTryWeek());
        }
        return played + "for ever";
    }
    static std::string Open(GameMode mode)
    {
        std::string open;
        for (const WeekInfo& week : Weeks::ins->weeksInfo)
            if (Weeks::ins->IsWeekUnlocked(mode, week.week))
                open += week.weekId;
        return open;
    }
};

const std::vector<std::string> FiveWeeks = {"a1:a", "a2:a", "b1:b", "c1:c", "c2:c", "d1:d", "e1:e"};

} // namespace

TEST_F(WeeksTest, OneAfterTheOther)
{
    Make(FiveWeeks);
    EXPECT_EQ(Open(GameMode::StoryMode), "a");
    // An empty id starts with the first song of the current week, here a1.
    SongRun::ins->StartGame(GameMode::StoryMode, "", false);
    EXPECT_EQ(PlayOn(), "a1 a2! b1! c1 c2! d1! e1! again");
    EXPECT_EQ(Open(GameMode::StoryMode), "abcde");
    EXPECT_EQ(Open(GameMode::StoryModeNoteUp), "a");
    EXPECT_EQ(Weeks::ins->currentWeek, 4);
    EXPECT_EQ(Weeks::ins->GetCurrentWeekUnlock(), 0);
}

TEST_F(WeeksTest, NewOnesOpenForWhoeverHasFinishedTheOneBefore)
{
    Make({"a1:a", "b1:b"});
    Weeks::ins->UnlockWeek(1, GameMode::StoryMode);
    // Week b is finished, so c must open as soon as it is added. Week d stays closed, because c
    // before it isn't finished.
    Weeks::ins->SetWeekCompleteStatus(GameMode::StoryMode, 1, 1);
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (const char* id : {"c", "d"}) {
        songCatalog.songData->listSong.push_back(std::make_shared<Song>(*songCatalog.GetSong("a1")));
        songCatalog.songData->listSong.back()->id = songCatalog.songData->listSong.back()->weekId = id;
    }
    songCatalog.PrepareListSong(songCatalog.songData);
    EXPECT_EQ(Open(GameMode::StoryMode), "abc");
    EXPECT_EQ(Open(GameMode::StoryModeNoteUp), "a");
}

TEST_F(WeeksTest, TheFirstOneOfANewListIsOpen)
{
    Make({"a1:a", "b1:b"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.songData->listSong.erase(songCatalog.songData->listSong.begin());
    songCatalog.PrepareListSong(songCatalog.songData);
    EXPECT_EQ(Open(GameMode::StoryMode), "b");
    EXPECT_EQ(Open(GameMode::StoryModeNoteUp), "b");
}

TEST_F(WeeksTest, TheStoryPassesWeeksThatAreOnlyPlayedFree)
{
    Make({"x:x", "a1:a", "b1:b", "y:y", "c1:c"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (const char* id : {"x", "y"})
        songCatalog.GetSong(id)->isFreePlayOnly = true;
    songCatalog.PrepareListSong(songCatalog.songData);
    // Week x came first when Make ran, before it was left to free play. The story now begins with
    // a, which must be opened.
    Weeks::ins->UnlockFirstWeek();
    std::string story;
    for (const WeekInfo& week : StoryWeeks())
        story += week.weekId;
    EXPECT_EQ(story, "abc");
    // Weeks for free play keep their index: x is 0, so a is 1.
    Weeks::ins->currentWeek = 1;
    SongRun::ins->StartGame(GameMode::StoryMode, "a1", false);
    EXPECT_EQ(PlayOn(), "a1! b1! c1! again");
}

TEST_F(WeeksTest, RisingNotesPassWeeksWithoutThem)
{
    Make(FiveWeeks);
    for (const char* id : {"b1", "c1", "c2", "e1"})
        SongCatalog::ins->GetSong(id)->hasNoteUpMode = false;
    SongRun::ins->StartGame(GameMode::StoryModeNoteUp, "a1", false);
    EXPECT_EQ(PlayOn(), "a1 a2! d1! again");
    EXPECT_EQ(Open(GameMode::StoryModeNoteUp), "ad");
    EXPECT_EQ(WeeksOnTheWay().size(), 2u);
    Weeks& weeks = *Weeks::ins;
    EXPECT_TRUE(weeks.GetNextWeeksCanUnlock(3).empty()) << "there must be no week after the last one with rising notes";

    for (const char* id : {"a1", "a2"})
        SongCatalog::ins->GetSong(id)->hasNoteUpMode = false;
    // The run above has opened d. It is closed again so that UnlockFirstWeek has something to do.
    PlayerDataPrefs::SetWeekUnlocked(GameMode::StoryModeNoteUp, "d", 0);
    weeks.UnlockFirstWeek();
    EXPECT_TRUE(weeks.IsWeekUnlocked(GameMode::StoryModeNoteUp, 3)) << "the first week with rising notes must be open";
}

TEST_F(WeeksTest, SongsOfFinishedOnesAreOpenInFreePlay)
{
    PlayerDataPrefs::SetWeekComplete(GameMode::StoryMode, "a", 1);
    Make({"a1:a", "b1:b"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (const SongRef& song : songCatalog.listSong)
        song->unlockType = SongUnlockType::BY_COIN;
    EXPECT_TRUE(IsSongOpen(GameMode::FreePlay, *songCatalog.GetSong("a1")));
    EXPECT_FALSE(IsSongOpen(GameMode::FreePlay, *songCatalog.GetSong("b1")));
}

TEST_F(WeeksTest, AGraphIsPlayedToItsEnds)
{
    struct Case {
        std::vector<std::string> links;
        std::string played, open;
    };
    // The run goes to the first follower that exists, while the other followers open too: with
    // "a>b,c" it plays b, and c is open although it was never played. With "a>x,c" it passes the
    // unknown x, and since c has no link, d and e follow in the order of the list.
    const Case cases[] = {
        {{"a>b,c", "b>d", "c>", "d>e", "e>"}, "a1 a2! b1! d1! e1! again", "abcde"},
        {{"a>c,b", "b>", "c>e", "d>", "e>"}, "a1 a2! c1 c2! e1! again", "abce"},
        {{"a>c", "b>", "c>"}, "a1 a2! c1 c2! out", "ac"}, // week d would be next, but it isn't open
        {{"a>x", "b>"}, "a1 a2! out", "a"},               // week x doesn't exist
        {{"a>x,c"}, "a1 a2! c1 c2! d1! e1! again", "acde"},
    };
    for (const Case& graph : cases) {
        // The cases share one fixture, so weeks opened by an earlier case would otherwise still be
        // open.
        StoredSettings().EraseAll();
        MakeGraph(FiveWeeks, graph.links);
        SongRun::ins->StartGame(GameMode::StoryMode, "a1", false);
        EXPECT_EQ(PlayOn(), graph.played) << graph.links[0];
        EXPECT_EQ(Open(GameMode::StoryMode), graph.open) << graph.links[0];
        EXPECT_TRUE(SongCatalog::ins->GetCurrentSong());
        DestroyNow(&LevelController::ins->GetObject());
    }
}

TEST_F(WeeksTest, ATryEndsWithTheWeekAndOpensNothing)
{
    Make(FiveWeeks);
    Weeks::ins->currentWeek = 2;
    SongRun::ins->StartGame(GameMode::StoryMode, "", true);
    EXPECT_EQ(PlayOn(), "c1 c2! out");
    Weeks::ins->currentWeek = 4;
    SongRun::ins->StartGame(GameMode::StoryMode, "e1", true);
    EXPECT_EQ(PlayOn(), "e1! out");
    EXPECT_EQ(Open(GameMode::StoryMode), "a");
}

TEST_F(WeeksTest, WhatFollowsAWeek)
{
    MakeGraph(FiveWeeks, {"a>d,x,b", "e>"});
    Weeks& weeks = *Weeks::ins;
    EXPECT_EQ(weeks.GetNextWeeksId(0), (std::vector<std::string>{"b", "d"})) << "must be in the order of the map";
    // Unlike GetNextWeeksId, this keeps the order of the link "d,x,b" and gives indices, 3 for d
    // and 1 for b. Both leave out the unknown x.
    EXPECT_EQ(weeks.GetNextWeeksCanUnlock(0), (std::vector<int>{3, 1}));
    EXPECT_EQ(weeks.GetNextWeekCanUnlock(0), 3);
    EXPECT_EQ(weeks.GetNextWeekId(1), "c");
    EXPECT_EQ(weeks.GetNextWeek(4), Weeks::NoWeek);
    EXPECT_EQ(weeks.GetNextWeekIdCanUnlock(4), "");
    EXPECT_TRUE(weeks.GetNextWeeks(17).empty());
    EXPECT_EQ(weeks.listWeekRelationships[2].previousWeeksId, std::vector<std::string>{"b"});
}

TEST_F(WeeksTest, TheFirstWeekOfALargeGroupIsOpen)
{
    GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK = 2;
    // The part before "_" is the group. Group m has the two weeks required, so its first week b is
    // open; n has one week, so d stays closed.
    Make({"a1:a", "m_1:b", "m_2:c", "n_1:d"});
    EXPECT_EQ(Open(GameMode::StoryMode), "ab");
    Weeks& weeks = *Weeks::ins;
    EXPECT_EQ(weeks.GetMaxWeekUnlocked(GameMode::StoryMode), 1);
    SongCatalog::ins->SetGameMode(GameMode::StoryMode);
    EXPECT_EQ(NewestWeekReached(), 0) << "a new player must begin with the tutorial";
    SongRun& songRun = *SongRun::ins;
    songRun.StartGame(GameMode::StoryMode, "a1", false);
    songRun.FinishWeek();
    EXPECT_EQ(NewestWeekReached(), 1);
    EXPECT_TRUE(songRun.weeksJustOpened.empty()) << "a week that was open before must not be reported as new";
    // Takes back the completion of a. Opening d then leaves c as a closed gap, and index 9, which
    // doesn't exist, must change nothing.
    weeks.SetWeekCompleteStatus(GameMode::StoryMode, 0, 0);
    weeks.UnlockWeek(3, GameMode::StoryMode);
    weeks.UnlockWeek(9, GameMode::StoryMode);
    EXPECT_EQ(weeks.GetMaxWeekUnlocked(GameMode::StoryMode), 3);
    EXPECT_FALSE(weeks.IsWeekUnlocked(GameMode::StoryMode, 2));
    weeks.SetWeekCompleteStatus(GameMode::StoryMode, 1, 1);
    EXPECT_TRUE(weeks.IsWeekCompleted(GameMode::StoryMode, 1));
    EXPECT_FALSE(weeks.IsWeekCompleted(GameMode::StoryMode, 9));
    EXPECT_FALSE(IsFirstWeekFinished());
    weeks.SetWeekCompleteStatus(GameMode::StoryModeNoteUp, 0, 1);
    EXPECT_TRUE(IsFirstWeekFinished());
    weeks.UnlockToWeek(2);
    EXPECT_EQ(Open(GameMode::StoryModeNoteUp), "abc");
}

/// A newer list from a server may lack some weeks of the group.
TEST_F(WeeksTest, WhatWasBegunStaysOpenWhenItsGroupGetsSmaller)
{
    GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK = 2;
    Make({"a1:a", "m_1:b", "m_2:c", "n_1:d", "n_2:e"});
    // Starting m_1 marks week b as begun. With a minimum of 3 both groups are too small, so d
    // closes again, but b must not.
    SongRun::ins->StartGame(GameMode::StoryMode, "m_1", false);
    GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK = 3;
    EXPECT_EQ(Open(GameMode::StoryMode), "ab");
}

TEST_F(WeeksTest, NamesPassTheTutorial)
{
    Make({"tutorial:w0", "a:w0", "b:w1", "c:w2"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.GetSong("tutorial")->singer = "Teacher";
    songCatalog.PrepareListSong(songCatalog.songData);
    Weeks& weeks = *Weeks::ins;
    ASSERT_EQ(weeks.weeksInfo.size(), 3u);
    EXPECT_EQ(weeks.weeksInfo[0].weekName, "Singers of w0");
    EXPECT_EQ(weeks.GetListWeekName(), (std::vector<std::string>{"Teacher", "Singers of w1"}));
    // The tutorial is now the one story song left in w0, so its singer names the week after all.
    songCatalog.GetSong("a")->isFreePlayOnly = true;
    EXPECT_EQ(weeks.GetWeekInfos()[0].weekName, "Teacher")
        << "the name must come from a song that belongs to the story";
    Set(GameConfig::MAX_WEEK_SHOW_IN_GAME, 1);
    EXPECT_EQ(weeks.GetWeekInfos().size(), 2u);
    EXPECT_EQ(weeks.GetMaxWeek(), 1);
}

TEST_F(WeeksTest, EventsCountTheirOwn)
{
    Make(FiveWeeks);
    auto event = std::make_shared<EventDataMaster>();
    event->eventId = "summer-";
    event->eventWeeksData = {{"c", "", Difficulty::easy}, {"a", "", Difficulty::easy}};
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.songData->eventDataMasters = {nullptr, event};
    ModeChoice& modeChoice = *ModeChoice::ins;
    modeChoice.eventService.SelectEvent("winter-");
    EXPECT_FALSE(modeChoice.eventService.currentEvent);
    modeChoice.eventService.SelectEvent("summer-");

    SongRun& songRun = *SongRun::ins;
    songRun.EnterEventMode();
    EXPECT_EQ(Ids(songCatalog.listSong), "c1 c2 a1 a2");
    // The event works with songs of its own: its a1 has week 1, while the a1 in songData keeps
    // week 0.
    EXPECT_EQ(songCatalog.GetSong("a1")->week, 1);
    EXPECT_EQ(songCatalog.songData->listSong[0]->week, 0);
    songRun.StartGame(GameMode::EventMode, "", false);
    EXPECT_EQ(PlayOn(), "c1 c2 out");
    // The event's id begins the key, which keeps this progress apart from the story's until
    // EnterEventMode reads it again.
    EXPECT_EQ(StoredSettings().GetInt("summer-current-week-unlock"), 1);
    songRun.EnterEventMode(); // as the event screen does
    EXPECT_EQ(Weeks::ins->currentWeek, 1);
    songRun.StartGame(GameMode::EventMode, "", false);
    EXPECT_EQ(PlayOn(), "a1 a2 out");

    songRun.QuitEventMode();
    EXPECT_EQ(songCatalog.listSong.size(), FiveWeeks.size());
    EXPECT_EQ(Weeks::ins->GetCurrentWeekUnlock(), 0);
}
