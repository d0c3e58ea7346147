/*
 * Checks the conditions about weeks: whether a play belongs to a week, named by number or by id,
 * and whether a week of the story was done without misses. The fixture has one song in week 0 and
 * three in week 1. Songs done without a miss are noted in the stored settings, one list for each
 * week, so a later play can complete what earlier ones began. This makes the order of the plays
 * part of each test.
 */
#include "game/progress/filters/WeekFilter.h"

#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/Weeks.h"
#include "tests/game/progress/filters/Plays.h"

using namespace rvx;
using namespace test;

namespace {

class WeekFilters : public PlaysTest {
protected:
    WeekFilters() { Make({"a:w0", "b:w1", "c:w1", "d:w1"}); }

    // The week is 1 whatever the song is; a test that needs another one changes it afterwards.
    // isLast marks the play that ends the week, which is when the condition can pass.
    MatchRecord StoryPlay(std::string songId, int misses = 0, bool isLast = false)
    {
        MatchRecord play = NewPlay(std::move(songId), 1);
        play->SetGameMode(GameMode::StoryMode);
        play->MissCount = misses;
        play->ClearWeek = isLast;
        return play;
    }
    std::string Recorded() const { return engine::StoredSettings().GetText("NoMissedSongsInWeekKey_1"); }

    // Members are set up before the body of the constructor, so this is read before Make lays out
    // the songs. The condition has to look up its week later, when it is asked.
    std::shared_ptr<StoryModeWeekFilter> clean =
        Read<StoryModeWeekFilter>("StoryModeWeekFilter weekFilter={week=1} missFilter={compareModes=EQUALS}");
};

} // namespace

TEST_F(WeekFilters, GoByNumberOrId)
{
    // With useWeekId=yes the id decides and week=7 is ignored. Both conditions therefore mean week
    // 1 and must give the same answers.
    auto second = Read<WeekFilter>("WeekFilter week=1"),
         named = Read<WeekFilter>("WeekFilter week=7 weekId=w1 useWeekId=yes");
    for (const auto& filter : {second, named}) {
        EXPECT_TRUE(Passes(filter, NewPlay("b", 1)));
        EXPECT_FALSE(Passes(filter, NewPlay("a", 0)));
        EXPECT_EQ(filter->Week(), 1);
        EXPECT_EQ(filter->ReplaceKeywords("~week~ ~singer~ ~songName~"), "1 Singers of w1 ~songName~");
    }
    EXPECT_EQ(second->Description(), "Play at 1st week");
    EXPECT_EQ(named->Description(), "Play at w1 week");
    EXPECT_EQ(Read("WeekFilter")->Description(), "Play at 0 week");

    auto gone = Read<WeekFilter>("WeekFilter weekId=gone useWeekId=yes");
    EXPECT_EQ(gone->Week(), Weeks::NoWeek);
    EXPECT_EQ(gone->ReplaceKeywords("~week~"), "~week~");
    // A play whose number fits isn't enough: there is no week 5 here, so it fails.
    EXPECT_FALSE(Passes(Read("WeekFilter week=5"), NewPlay("x", 5)));
}

TEST_F(WeekFilters, AWeekIsDoneSongBySongOnAnyDay)
{
    EXPECT_FALSE(Passes(clean, StoryPlay("b")));
    EXPECT_FALSE(Passes(clean, StoryPlay("c", 1)));
    EXPECT_FALSE(Passes(clean, StoryPlay("d", 0, true))) << "song c is still missing";
    EXPECT_EQ(Recorded(), "b,d");
    // Now b, c and d are all noted, but this play doesn't end the week. The condition passes with
    // the next one, which does.
    EXPECT_FALSE(Passes(clean, StoryPlay("c")));
    EXPECT_TRUE(Passes(clean, StoryPlay("d", 0, true)));
    EXPECT_FALSE(Passes(clean, StoryPlay("b", 2)));
    EXPECT_FALSE(Passes(clean, StoryPlay("d", 0, true))) << "song b was missed since then";
}

TEST_F(WeekFilters, ASongThatHasLeftTheWeekIsNotMissed)
{
    // The list then holds "left", b and c. An id that isn't among the songs of the week does no
    // harm as long as b, c and d are there.
    for (const char* id : {"left", "b", "c"})
        (void)Passes(clean, StoryPlay(id));
    EXPECT_TRUE(Passes(clean, StoryPlay("d", 0, true)));
}

TEST_F(WeekFilters, OnlyTheStoryCounts)
{
    // Each play breaks one rule: the first isn't in the story mode, the second is a trial of the
    // week, and the third belongs to week 0. None may pass or be noted.
    MatchRecord free = NewPlay("b", 1), trial = StoryPlay("b"), other = StoryPlay("a");
    trial->TryWeek = true;
    other->Week = 0;
    for (const MatchRecord& play : {free, trial, other})
        EXPECT_FALSE(Passes(clean, play));
    EXPECT_EQ(Recorded(), "");
}

TEST_F(WeekFilters, ModesOpenHoweverOftenOneMisses)
{
    Set(GameConfig::CHALLENGE_UNLOCK_WEEK, 9);
    StoryWeekRef unlock = StoryModeWeekFilter::UnlockChallengeModeFilter();
    EXPECT_EQ(unlock->weekFilter->Week(), 1) << "must be the last week, because there are fewer";
    EXPECT_FALSE(Passes(unlock, StoryPlay("b", 99)));
    // Song c was not played at all, and 99 misses don't matter: the play that ends the week is
    // enough here.
    EXPECT_TRUE(Passes(unlock, StoryPlay("d", 99, true)));
    EXPECT_EQ(Recorded(), "") << "must not change the list of songs without misses";
    EXPECT_EQ(unlock->Description(), "Play at 1st week and unlock it in the Story Mode");
}

TEST_F(WeekFilters, TheListOfSongsSurvivesDamage)
{
    AchievementProgressStore& store = ApplicationStorageFactory::Instance().AchievementStorage;
    // Empty entries and the second "a" have to vanish on reading, which leaves a and b before c is
    // added. Adding an empty id later must change nothing.
    engine::StoredSettings().SetText("NoMissedSongsInWeekKey_2", ",a,,b,a,");
    EXPECT_EQ(store.AddNoMissedSong(2, "c"), (std::vector<std::string>{"a", "b", "c"}));
    store.RemoveNoMissedSong(2, "a");
    store.AddNoMissedSong(2, "");
    EXPECT_EQ(engine::StoredSettings().GetText("NoMissedSongsInWeekKey_2"), "b,c");
}
