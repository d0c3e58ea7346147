// Checks which notes of a chart appear, and how fast they move.
#include "game/levels/ComingPlay.h"
#include "game/play/field/Movement.h"
#include "game/progress/BoostEffectState.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/play/SongPlay.h"

#include <fmt/core.h>
#include <gmock/gmock.h>
#include <set>

using namespace engine;
using namespace rvx;
using namespace ::test;

// Lets charts run without touching a note, and watches what appears on the lanes. Most tests
// replace the chart with UseNotes, start the song, and look at the notes in play after each frame
// or at a chosen moment. The others use the chart of "click" to check the sides of the notes and
// the scroll speed. The switch that keeps the player alive is static, so the fixture turns it off
// again at its end.
class NewNotes : public SongPlay {
protected:
    // Nobody hits the notes here. If the misses ended the play, its song would never reach the
    // time that the loops below wait for.
    NewNotes() { GameController::notDie = true; }
    ~NewNotes() override { GameController::notDie = false; }

    /// Plays up to this time. Returns the notes that have appeared as lane@start, and for long notes also their length
    /// on the screen in seconds.
    std::string PlayAndListNotes(float until)
    {
        // Keyed by id, so a note seen in many frames is listed once, and it stays listed after it
        // has left the lanes.
        std::map<int, std::string> came;
        while (play->GetSongPosition() < until) {
            Frames();
            AnyNote(*play, [&](const BoxBase& note) {
                // Written anew in each frame, so the length added below is the last one seen, also
                // if a note is cut after it appeared. 3.75 units at 6.25 are listed as "-0.60".
                came[note.boxID] = fmt::format("{}@{:g}", note.lane, note.noteStartTime);
                if (note.IsLongNote())
                    came[note.boxID] += fmt::format("-{:.2f}", note.sizeY / play->boxSpeed);
                return false;
            });
        }
        std::string all;
        for (const auto& [id, note] : came)
            all += (all.empty() ? "" : " ") + note;
        return all;
    }
};

TEST_F(NewNotes, NotesThatNobodyCouldPlayAreLeftOut)
{
    struct Case {
        const char *what, *notes, *come;
    };
    // In the cutting case, the first note would last from 1000 to 2000. The second one lasts from
    // 1600 to 2600, so the first is cut to 600 milliseconds. In the case after it, the second note
    // ends at 1700, inside the first, and is dropped.
    for (const Case& c : {
             Case{"a chord stays whole", "[1000,0,0],[1000,2,0]", "0@1 2@1"},
             {"twice the same", "[1000,1,0],[1005,1,0],[1200,1,0]", "1@1 1@1.2"},
             {"short inside long", "[1000,3,1000],[1500,3,0],[2100,3,0]", "3@1-1.00 3@2.1"},
             {"long inside long cuts it, if it ends later", "[1000,0,1000],[1600,0,1000]", "0@1-0.60 0@1.6-1.00"},
             {"long inside long that ends first", "[1000,0,1000],[1200,0,500]", "0@1-1.00"},
             {"other lanes don't mind", "[1000,0,1000],[1200,1,0],[1300,2,0]", "0@1-1.00 1@1.2 2@1.3"},
         }) {
        SCOPED_TRACE(c.what);
        // Must come before Start, which opens the play with the chart as it is then.
        UseNotes(c.notes);
        Start("click");
        EXPECT_EQ(PlayAndListNotes(2.5f), c.come);
    }
}

TEST_F(NewNotes, ATurnEndsWithTheLastNoteThatCanBeHit)
{
    // The note at 1505 is left out as a double of the one at 1500. The mark has to be on 1500,
    // otherwise no note on the lanes would carry it.
    UseNotes("[1000,0,0],[1500,1,0],[1505,1,0],[9000,2,0]");
    Start("click");
    // Just before the first note arrives, so the notes at 1 and 1.5 seconds are both still on
    // their way.
    PlayAndListNotes(0.9f);
    std::vector<float> last;
    AnyNote(*play, [&](const BoxBase& note) {
        if (note.boxBaseData->isLastNoteOfTurn)
            last.push_back(note.noteStartTime);
        return false;
    });
    EXPECT_EQ(last, std::vector{1.5f});
}

TEST_F(NewNotes, ANoteWithoutATemplateDoesNotHoldTheOthersUp)
{
    UseNotes("[3000,0,0],[3000,1,500]");
    Start("click");
    // Both the spare notes and their template are removed, so no short note can be made. The notes
    // at 3 seconds haven't appeared yet at this moment, and the long one comes from another pool.
    play->boxSquarePool.DestroyAll();
    play->boxSquarePrefab = {};
    LogLines log;
    EXPECT_EQ(PlayAndListNotes(2.9f), "1@3-0.50");
    EXPECT_THAT(log.Take(), testing::Not(testing::HasSubstr("OnFrame")));
}

TEST_F(NewNotes, SidesStayAsTheyAreWhenTheSongIsPlayedAgain)
{
    ComingPlay::ins->isSwapCharacter = true;
    Start("click");
    // With swapped sides, the opponent's notes are the player's.
    auto sides = [this] {
        std::string all;
        std::set<float> seen;
        // The comma joins the frame and the search into one loop body. A note adds its letter only
        // when its start time is new, so each start time counts once.
        while (play->GetSongPosition() < 5)
            Frames(), AnyNote(*play, [&](const BoxBase& note) {
                if (seen.insert(note.noteStartTime).second)
                    all += note.isOpponent ? 'o' : 'p';
                return false;
            });
        return all;
    };
    const std::string first = sides();
    play->SeekToTime(0);
    EXPECT_EQ(first.substr(0, 10), "ppppppppoo");
    // The list starts afresh, so it has one "p" less than before and then the same change to "o".
    EXPECT_EQ(sides().substr(0, 9), "pppppppoo"); // the note at 0 counts as passed
    ComingPlay::ins->isSwapCharacter = false;
}

TEST_F(NewNotes, SpeedComesFromTheSongTheDifficultyAndTheBoost)
{
    Start("click");
    EXPECT_FLOAT_EQ(play->boxSpeed, 6.25f);
    EXPECT_FLOAT_EQ(play->timeMoving, play->distanceMoving / 6.25f);
    play->movement.ChangeScrollSpeed(2, 0);
    play->movement.AddScrollSpeed(1, 0);
    // 6.25 times 2 is 12.5, and the second call adds 1 to that.
    EXPECT_FLOAT_EQ(play->boxSpeed, 13.5f);
    play->movement.ChangeScrollSpeed(1.5f, 0); // relative to the start speed, not to the current one
    EXPECT_FLOAT_EQ(play->boxSpeed, 9.375f);
    EXPECT_FLOAT_EQ(play->GetSpeedRate(), 1.5f);
    play->movement.ChangeSpeed(0); // ignored, because no note would ever arrive
    EXPECT_FLOAT_EQ(play->boxSpeed, 9.375f);
    EXPECT_FALSE(play->movement.changeGameSpeed(0));
    EXPECT_FALSE(play->movement.changeGameSpeed(1));

    Start("click", Difficulty::hell);
    // Three times the 6.25 of the normal difficulty.
    EXPECT_FLOAT_EQ(play->boxSpeed, 18.75f);
    ComingPlay::ins->boosts = {BoostItemType::Speed};
    BoostEffectState::speedBoostRate = 1.2f;
    // Boost and rate must be set before this call, which works them into the speed: 18.75 times
    // 1.2 is 22.5.
    play->movement.resetSpeed();
    EXPECT_FLOAT_EQ(play->boxSpeed, 22.5f) << "the speed that players buy must have an effect";
}
