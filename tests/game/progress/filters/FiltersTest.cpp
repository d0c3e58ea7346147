/*
 * Checks conditions on plays, which are read from one line of text and asked about plays made by
 * hand. A test reads a condition with Read, sets the fields of a play from NewPlay, and asks
 * Passes, which hands the play over as a finished game. Conditions that know numbers are also
 * asked for a result line and for whether they are already broken. The conditions that join others
 * are checked with a helper that notes each question, so the order of asking can be compared.
 * Counting conditions keep a state between plays, so there the order of the calls matters.
 */
#include "game/levels/SongCatalog.h"
#include "game/progress/filters/CombinedFilter.h"
#include "game/progress/filters/ContextFilters.h"
#include "game/progress/filters/NumberFilters.h"
#include "game/progress/filters/SongFilter.h"
#include "game/progress/filters/TargetFilters.h"
#include "tests/game/progress/filters/Plays.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

using Filters = PlaysTest;

/// Records that it was asked.
struct Witness : BaseAchievementFilter {
    // The DESCRIBE block below is the body of this. It lets Read fill the fields by name, as in
    // "{Witness word=no answer=no}".
    void Describe(Describer&);
    std::string word;
    bool answer = true;

    // The comma runs push_back first and then yields answer, so the word is noted even when the
    // condition fails.
    bool IsPassed(const IFilterInput&) override { return Notes().push_back(word), answer; }
    std::string Description() const override { return word; }
};
// The names under FIELDS are the keys in the condition texts of the tests below, so renaming a
// field means changing those texts too.
DESCRIBE(Witness)
{
    BASES(BaseAchievementFilter)
    FIELDS(word, answer)
}

} // namespace

TEST_F(Filters, CompareTheNumbersOfAPlay)
{
    // One row is a condition, a number for the play, and what must come out. passes and isBroken
    // aren't opposites: "over 100" at 100 fails but isn't broken, while "under 3" at 3 misses is.
    struct Case {
        const char* filter;
        float value; ///< the value of the play that the filter reads
        bool passes, isBroken;
        const char *condition, *line; ///< for players, without colours
    };
    // Without compareModes a condition means "under", and without a number it compares with 0. So
    // the bare CoolFilter fails at 0, as 0 is not under 0. Accuracy at its limit isn't broken,
    // unlike a count of misses. "Exactly 0" misses has a wording of its own, "No miss", but just
    // in the description.
    const Case cases[] = {
        {"CoolFilter", 0, false, true, "Cool: under 0", "Cool: 0 (under 0)"},
        {"GoodFilter good=10", 3, true, false, "Good: under 10", "Good: 3 (under 10)"},
        {"PerfectFilter perfect=100 compareModes=MORE_THAN", 100, false, false, "Perfect: over 100",
         "Perfect: 100 (over 100)"},
        {"MissFilter compareModes=EQUALS", 0, true, false, "No miss", "Misses: 0 (exactly 0)"},
        {"MissFilter compareModes=EQUALS", 2, false, true, "No miss", "Misses: 2 (exactly 0)"},
        {"MissFilter totalMiss=3", 2, true, false, "Misses: under 3", "Misses: 2 (under 3)"},
        {"MissFilter totalMiss=3", 3, false, true, "Misses: under 3", "Misses: 3 (under 3)"},
        {"ScoreFilter score=900 compareModes=EQUALS", 900, true, false, "Score: exactly 900",
         "Score: 900 (exactly 900)"},
        {"AccuracyFilter accuracy=95.5 compareModes=MORE_THAN", 93.27f, false, false, "Accuracy: over 95.5%",
         "Accuracy: 93.27% (over 95.5%)"},
        {"AccuracyFilter accuracy=90", 90, false, false, "Accuracy: under 90%", "Accuracy: 90% (under 90%)"},
    };
    for (const Case& c : cases) {
        auto filter = Read(c.filter);
        MatchRecord play = NewPlay();
        // Each counter gets the same value, so a row needn't say which one its condition reads.
        // The cast cuts 93.27 to 93, which doesn't matter, because Accuracy gets the uncut value
        // in the next line.
        play->CoolCount = play->GoodCount = play->PerfectCount = play->MissCount = play->Score = int(c.value);
        play->Accuracy = c.value;
        // Read returns the base type, so the interface for results has to be asked for. A cast to
        // a reference throws std::bad_cast if a condition doesn't have it, which fails the test
        // instead of going on with null.
        auto& shown = dynamic_cast<IPlayResultFilter&>(*filter);
        EXPECT_EQ(Passes(filter, play), c.passes) << c.filter;
        EXPECT_EQ(shown.IsBroken(*play), c.isBroken) << c.filter;
        // The mark follows passes and not isBroken: an accuracy of 93.27% against "over 95.5%"
        // isn't broken, yet it is marked as not passed.
        EXPECT_EQ(shown.GetResultLine(*play), Marked(c.passes, c.line));
        EXPECT_FALSE(filter->IsPassed(LiveGameFilterInput(play))) << "a running play must not pass";

        EXPECT_EQ(filter->Description(), c.condition);
    }
    MatchRecord play = NewPlay();
    play->Accuracy = 97.5f;
    auto accuracy = Read<AccuracyFilter>("AccuracyFilter accuracy=90 compareModes=MORE_THAN");
    // The same kind of line, but asked for through an input instead of a play. The colour is
    // spelled out here, so the markup itself is checked and not just that Marked agrees.
    EXPECT_EQ(accuracy->GetInputResultLine(FinishedGameFilterInput(play)),
              "<color=#00FF00>Accuracy: 97.5% (over 90%)</color>");
}

TEST_F(Filters, WhatTakesSkillAsksForTheModeAndTheNotes)
{
    // The three answers belong to three changes of a play that passes at first: whenNotesWait to
    // the two CharacterTest modes, withOtherNotes to NotesOf naming another song, and
    // withoutHearts to the TwoJivler mode.
    struct Case {
        const char* filter;
        bool whenNotesWait, withOtherNotes, withoutHearts;
    };
    // The SongFilter row needs a song "a" in the catalog, which is also the song that NewPlay
    // takes by default.
    Make({"a:w0"});
    // The empty CombinedFilter is the counter-check: it asks for nothing, so it must pass after
    // each change. The others then fail because of their own rules and not because such plays are
    // refused altogether.
    for (const Case& c : {Case{"DifficultyModeFilter difficultMode=hell", false, false, false},
                          {"SongFilter targetSpecificSong=yes songId=a", false, false, true},
                          {"MissFilter compareModes=EQUALS", false, true, true},
                          {"LimitLaneFilter", false, true, true},
                          {"TopPercentFilter rating=10", false, true, true},
                          {"CombinedFilter", true, true, true}}) {
        auto filter = Read(c.filter);
        MatchRecord play = NewPlay();
        play->Difficulty = Difficulty::hell;
        // The starting point, which must satisfy each row: the notes are those of the song itself,
        // and the difficulty is the one that the first row asks for.
        play->NotesOf = play->SongId;
        EXPECT_TRUE(Passes(filter, play)) << c.filter;
        play->NotesOf = "b";
        EXPECT_EQ(Passes(filter, play), c.withOtherNotes) << c.filter;
        // Takes back the change before, so that from here on the mode alone decides. An empty
        // NotesOf does no harm: SongFilter still passes with it in the TwoJivler mode.
        play->NotesOf.clear();
        for (const GameMode mode : {GameMode::CharacterTest, GameMode::CharacterTestV2}) {
            play->SetGameMode(mode);
            EXPECT_EQ(Passes(filter, play), c.whenNotesWait) << c.filter;
        }
        play->SetGameMode(GameMode::TwoJivler);
        EXPECT_EQ(Passes(filter, play), c.withoutHearts) << c.filter;
    }
}

// The limit itself doesn't count for TopPercentFilter: with rating=10 a play at 9 passes and one
// at 10 doesn't. MaxTopPercentFilter takes 1 and refuses 2. A play for two is refused by both,
// even at 1%.
TEST_F(Filters, RankPlaysOfOnePlayer)
{
    auto ranked = [&](int percent, bool isForTwo = false) {
        MatchRecord play = isForTwo ? std::make_shared<TwoPlayerGameActivity>() : NewPlay();
        play->TopPercent = percent;
        return play;
    };
    auto ten = Read("TopPercentFilter rating=10"), best = Read("MaxTopPercentFilter");
    EXPECT_TRUE(Passes(ten, ranked(9)));
    EXPECT_FALSE(Passes(ten, ranked(10)));
    EXPECT_TRUE(Passes(best, ranked(1)));
    EXPECT_FALSE(Passes(best, ranked(2)));
    EXPECT_FALSE(Passes(ten, ranked(1, true)) || Passes(best, ranked(1, true)));
    EXPECT_EQ(best->Description(), "Get into 1% of top players");
    EXPECT_EQ(dynamic_cast<IPlayResultFilter&>(*ten).GetResultLine(*ranked(1)),
              "<color=#FF0000>10% of top players</color>");
}

TEST_F(Filters, JoinOthersAndAskNoMoreThanTheyNeed)
{
    // Each text starts with a space, so that they can be strung together into a list in any order.
    const std::string a = " {Witness word=a}", no = " {Witness word=no answer=no}", c = " {Witness word=c}";
    struct Case {
        std::string filter;
        bool passes;
        // asked holds the words of the witnesses in the order in which they were asked. A word
        // that is absent shows that the joining condition stopped before it.
        const char *asked, *description;
    };
    // Empty groups differ: CombinedFilter passes, while OrFilter and MultipleFilter fail in either
    // mode. In the long OrFilter row the first group asks "no", which fails, so its "a" is
    // skipped; the second group asks "c" and passes, so the third isn't asked. That leaves "no c".
    const Case cases[] = {
        {"CombinedFilter", true, "", ""},
        {"CombinedFilter filters=[" + a + no + c + "]", false, "a no", "a & no & c"},
        {"OrFilter", false, "", ""},
        {"OrFilter orCollection=[{filters=[" + no + a + "]} {filters=[" + c + "]} {filters=[" + a + "]}]", true, "no c",
         "no & a\nor c\nor a"},
        {"MultipleFilter", false, "", ""},
        {"MultipleFilter ConditionMode=OR", false, "", ""},
        {"MultipleFilter targets=[" + a + no + c + "]", false, "a no", ""},
        {"MultipleFilter ConditionMode=OR targets=[" + no + a + c + "]", true, "no a", ""},
    };
    for (const Case& c : cases) {
        auto filter = Read(c.filter);
        EXPECT_EQ(Passes(filter, NewPlay()), c.passes) << c.filter;
        // Taking the notes also empties them: the row after "a no" expects none. So they must be
        // taken in each round, or the next row would see old words.
        EXPECT_EQ(TakeNotes(), c.asked) << c.filter;
        EXPECT_EQ(filter->Description(), c.description);
    }
}

TEST_F(Filters, GroupsSpeakForThoseThatKnowNumbers)
{
    // The Witness in the middle has no numbers to show. It must leave no gap in the result lines,
    // which join those of its neighbours directly.
    auto both =
        Read<CombinedFilter>("CombinedFilter filters=[{MissFilter totalMiss=3} {Witness} {ScoreFilter score=9}]");
    auto either = Read<OrFilter>(
        "OrFilter orCollection=[{filters=[{MissFilter totalMiss=3}]} {filters=[{ScoreFilter score=9}]}]");
    MatchRecord play = NewPlay();
    // With 3 misses "under 3" is broken for good, while a score of 0 still keeps "under 9". One
    // broken part breaks a CombinedFilter, but an OrFilter is broken just when no group is left.
    play->MissCount = 3;
    const std::string miss = "<color=#FF0000>Misses: 3 (under 3)</color>",
                      score = "<color=#00FF00>Score: 0 (under 9)</color>";
    EXPECT_EQ(both->GetResultLine(*play), miss + "\n" + score);
    EXPECT_EQ(either->GetInputResultLine(FinishedGameFilterInput(play)), miss + "\nor " + score);
    EXPECT_TRUE(both->IsBroken(*play));
    EXPECT_FALSE(either->IsBroken(*play));
    // 9 is not under 9, so the second group is gone as well and the OrFilter is broken. One
    // without groups is broken from the start, which fits that it can't pass.
    play->Score = 9;
    EXPECT_TRUE(either->IsBroken(*play));
    EXPECT_TRUE(OrFilter().IsBroken(*play));
}

TEST_F(Filters, CountWhatHolds)
{
    // With count=3 the counter stands at 1 to 5 after the five good plays. EQUALS holds just at 3,
    // hence "00100"; LESS_THAN at 1 and 2; MORE_THAN at 4 and 5.
    struct Case {
        const char* rule;
        std::string answers; ///< to the first five plays
    };
    for (const char* kind : {"VolatineCountableFilter", "NoneVolatineCountableFilter"})
        for (const Case& c : {Case{" compareModes=EQUALS", "00100"}, Case{" compareModes=LESS_THAN", "11000"},
                              Case{" compareModes=MORE_THAN", "00011"}}) {
            auto filter =
                Read<BaseCountableFilter>(kind + std::string(" count=3 targets=[{MissFilter totalMiss=1}]") + c.rule);
            // Counters are kept by this id, so it must be set before the first question. Both
            // kinds get the same ids, and the second still has to start from 0, so the two kinds
            // must keep their counts apart.
            filter->achievementId = c.rule;
            std::string answers;
            for (int play = 0; play < 5; ++play) {
                // A play that doesn't meet the target comes before each good one. It must neither
                // count nor set the counter back, so after ten plays the progress is 5.
                MatchRecord missed = NewPlay();
                missed->MissCount = 1;
                EXPECT_FALSE(Passes(filter, missed));
                answers += Passes(filter, NewPlay()) ? '1' : '0';
            }
            EXPECT_EQ(answers, c.answers) << kind << c.rule;
            EXPECT_EQ(filter->Progress().Current, 5);
            EXPECT_EQ(filter->Progress().Target, 3);
        }
    EXPECT_EQ(StoredSettings().GetInt("AchievementCounterKey_ compareModes=EQUALS"), 5)
        << "must be stored for the next run of the program";

    // An empty CombinedFilter holds for every play, so here each play counts. After BeginAnew the
    // next play is the first again, and the one after it reaches 2.
    auto ofRun = Read<BaseCountableFilter>("VolatineCountableFilter count=2 targets=[{CombinedFilter}]");
    ofRun->achievementId = "run";
    EXPECT_FALSE(Passes(ofRun, NewPlay()));
    VolatineCountableFilter::BeginAnew();
    EXPECT_FALSE(Passes(ofRun, NewPlay())) << "must count from 0 after the progress was deleted";
    EXPECT_TRUE(Passes(ofRun, NewPlay()));

    // Without an achievementId there is no name to count under. Both the check and the description
    // throw instead of sharing a counter with others.
    auto nobodys = Read("VolatineCountableFilter count=1 targets=[{CombinedFilter}]");
    EXPECT_THROW(Passes(nobodys, NewPlay()), std::logic_error);
    EXPECT_THROW(nobodys->Description(), std::logic_error);
}

TEST_F(Filters, LookAtWhatSurroundsAPlay)
{
    auto at = [&](const char* time) {
        MatchRecord play = NewPlay();
        play->Date = *DateTime::Parse(time); // the 3rd of March 2025 is a Monday
        return play;
    };
    // Whole hours are compared, and both ends belong to the span. 08:59:59 is hour 8, which is
    // under 8.5, so it fails; 10:59:59 is hour 10 and still passes; 11 is over.
    auto morning = Read("PlayAtDayOfWeekFilter dayOfWeek=Monday fromHour=8.5 toHour=10");
    EXPECT_FALSE(Passes(morning, at("2025-03-03T08:59:59")));
    EXPECT_TRUE(Passes(morning, at("2025-03-03T09:00:00")));
    EXPECT_TRUE(Passes(morning, at("2025-03-03T10:59:59")));
    EXPECT_FALSE(Passes(morning, at("2025-03-03T11:00:00")));
    EXPECT_FALSE(Passes(morning, at("2025-03-04T09:00:00")));
    EXPECT_EQ(morning->Description(), "Playing from 8.5 to 10 on Monday");

    auto lanes = Read<LimitLaneFilter>("LimitLaneFilter limitLane=2");
    MatchRecord play = NewPlay();
    // Lanes 0 and 3 are pressed twice each but count once, so the condition isn't broken at any
    // step. Lane 1 is the third one and breaks it below.
    for (int lane : {0, 3, 3, 0}) {
        play->AddPressedLane(lane);
        EXPECT_FALSE(lanes->IsBroken(*play));
    }
    EXPECT_TRUE(Passes(lanes, play));
    EXPECT_EQ(lanes->GetResultLine(*play), Marked(true, "Lanes used: 2 (must be 2)"));
    play->AddPressedLane(1);
    EXPECT_FALSE(Passes(lanes, play));
    EXPECT_TRUE(lanes->IsBroken(*play));
    EXPECT_EQ(lanes->GetInputResultLine(FinishedGameFilterInput(play)), Marked(false, "Lanes used: 3 (must be 2)"));

    // The play from above is used again, as the lanes don't matter to these conditions.
    // playedInMode=no turns the question round: any mode but the named one passes.
    play->SetGameMode(GameMode::StoryMode);
    play->Difficulty = Difficulty::hell;
    EXPECT_TRUE(Passes(Read("GameModeFilter gameMode=StoryMode"), play));
    EXPECT_FALSE(Passes(Read("GameModeFilter gameMode=StoryMode playedInMode=no"), play));
    EXPECT_TRUE(Passes(Read("GameModeFilter playedInMode=no"), play));
    EXPECT_TRUE(Passes(Read("DifficultyModeFilter difficultMode=hell"), play));
    EXPECT_FALSE(Passes(Read("DifficultyModeFilter difficultMode=hard"), play));
    EXPECT_EQ(Read<GameModeFilter>("GameModeFilter gameMode=StoryMode")->ReplaceKeywords("~mode~!~mode~"),
              "<color=#00FF00>STORY</color>!<color=#00FF00>STORY</color>");

    // Event ids are compared with upper and lower case kept apart. An input without an event fails
    // and must not crash.
    auto event = std::make_shared<ActionEvent>();
    event->eventId = "boss";
    EXPECT_TRUE(Read("ActionEventFilter eventId=boss")->IsPassed(ActionEventFilterInput(event)));
    EXPECT_FALSE(Read("ActionEventFilter eventId=Boss")->IsPassed(ActionEventFilterInput(event)));
    EXPECT_FALSE(Read("ActionEventFilter eventId=boss")->IsPassed(ActionEventFilterInput(nullptr)));
}

TEST_F(Filters, KnowTheirSong)
{
    Make({"a:w0", "b:w0", "c:w1"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    // A keyword within the name shows the order of the replacements: ~songName~ is filled in first
    // and ~week~ after it, giving "Bees of 0". The description leaves the name as it is.
    songCatalog.GetSong("b")->songName = "Bees of ~week~";
    songCatalog.GetSong("c")->opCharacterIcon = std::make_shared<Sprite>();

    auto named = Read<SongFilter>("SongFilter targetSpecificSong=yes songId=b");
    EXPECT_TRUE(Passes(named, NewPlay("b")));
    EXPECT_FALSE(Passes(named, NewPlay("B")));
    EXPECT_EQ(named->Description(), "Play Bees of ~week~ song");
    EXPECT_EQ(named->ReplaceKeywords("~songName~ ~songName~, ~singer~"), "Bees of 0 Bees of 0, Singers of w0");

    // Empties the list of the current mode and keeps the old one, which is put back below for the
    // rest of the test. Meanwhile the condition can't pass, but its texts still find the song.
    const auto listed = std::exchange(songCatalog.listSong, {});
    EXPECT_FALSE(Passes(named, NewPlay("b")));
    EXPECT_EQ(named->ReplaceKeywords("~singer~"), "Singers of w0")
        << "must find a song that isn't in the list of the current mode";
    songCatalog.listSong = listed;

    // An id that isn't in the catalog doesn't pass even for a play with that very id. It has no
    // icon, and keywords stay as they were written.
    auto gone = Read<SongFilter>("SongFilter targetSpecificSong=yes songId=gone");
    EXPECT_FALSE(Passes(gone, NewPlay("gone")) || gone->Icon());
    EXPECT_EQ(gone->ReplaceKeywords("~songName~"), "~songName~");

    // Index 9 is beyond the three songs, so the last one, "c", is taken. It is the one with a
    // picture, so the icon proves the choice as well.
    auto beyond = Read<SongFilter>("SongFilter songIndex=9");
    LogLines log;
    EXPECT_TRUE(Passes(beyond, NewPlay("c")) && beyond->Icon());
    const std::string told = log.Take();
    // The first and the last place are the same if the text occurs once, but also if it doesn't
    // occur at all. The next check rules that out.
    EXPECT_EQ(told.find("out of range9"), told.rfind("out of range9")) << "must be logged only once";
    EXPECT_NE(told.find("out of range9"), std::string::npos);

    // A group has the picture of its first condition about songs. If that condition is a group itself, there is none.
    const std::string song = " {SongFilter songIndex=2}", counted = "{MultipleFilter targets=[" + song + "]}";
    EXPECT_TRUE(Read<TargetFilter>("MultipleFilter targets=[{ScoreFilter}" + song + "]")->Icon());
    // A nested group still counts as a condition about songs, so it is taken as the first one and
    // hides the picture of the song after it.
    EXPECT_TRUE(Read("MultipleFilter targets=[" + counted + song + "]")->IsAvatarAchievementFilter());
    EXPECT_FALSE(Read<TargetFilter>("MultipleFilter targets=[" + counted + song + "]")->Icon());
}
