/*
 * Checks single challenges and the road that links them. The fixture reads one challenge with one
 * task from text, and the tests hand it plays to see what it tells the player, when it is broken
 * and when it counts as got over. Results are kept in the challenge storage, where a task got over
 * by an advertisement stays marked as such until it is really won. The last test uses the game's
 * own road instead and walks it from its start to all its ends.
 */
#include "engine/scene/Resources.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/SongCatalog.h"
#include "game/progress/challenges/BaseChallenge.h"
#include "game/progress/filters/TargetFilters.h"
#include "tests/game/progress/filters/Plays.h"

#include <set>

using namespace rvx;
using namespace test;

namespace {

class Challenges : public PlaysTest {
protected:
    Challenges()
    {
        // The order matters: songIndex=1 in the challenge below counts from zero and so means "b".
        Make({"a:w0", "b:w0"});
        SongCatalog::ins->GetSong("b")->songName = "Bees";
        challenge =
            Read<GeneralChallenge>("GeneralChallenge id=one challengeAchievements=["
                                   "{id=x title=~songName~ songFilter={songIndex=1} "
                                   "filters=[{MissFilter totalMiss=3} {ScoreFilter score=9 compareModes=MORE_THAN}"
                                   " {DifficultyModeFilter difficultMode=easy}]}]");
        // Both point to the same task, so what a test does to the task also shows in the
        // challenge.
        task = challenge->challengeAchievements.front();
        BaseChallenge::PlayingChallengeAchievement = task;
    }
    // The pointer is static and would otherwise keep this task as the one being played in later
    // tests.
    ~Challenges() override { BaseChallenge::PlayingChallengeAchievement.reset(); }

    std::shared_ptr<GeneralChallenge> challenge;
    ChallengeAchievementRef task;
};

} // namespace

TEST_F(Challenges, TellTheirConditionsAndHowTheyStand)
{
    EXPECT_EQ(task->Title(), "Bees");
    EXPECT_EQ(task->SongId(), "b");
    EXPECT_EQ(task->Description(), "Misses: under 3\nScore: over 9\nPlay in easy mode");
    MatchRecord play = NewPlay();
    play->MissCount = 3;
    // The line for a result leaves out the difficulty, although the description names it.
    EXPECT_EQ(task->GetResultLine(*play),
              "<color=#FF0000>Misses: 3 (under 3)</color>\n<color=#FF0000>Score: 0 (over 9)</color>");
    // Three misses aren't under 3 and can't be taken back, so the challenge is broken. With two
    // misses it isn't, although a score of 0 is still too low, because the score can grow.
    EXPECT_TRUE(challenge->IsBroken(*play));
    play->MissCount = 2;
    EXPECT_FALSE(challenge->IsBroken(*play));
}

TEST_F(Challenges, AreGotOverByPlayingOrByAnAdvertisementUntilThen)
{
    const ChallengeStorage& stored = ApplicationStorageFactory::Instance().ChallengeStorage;
    EXPECT_TRUE(challenge->Locked());
    MatchRecord play = NewPlay();
    play->Score = 10;
    LostGameActivity lost(play);
    // The score of 10 is enough, but a lost game doesn't count.
    EXPECT_FALSE(challenge->Check(lost));
    play->MissCount = 3;
    FinishedSongActivity missed(play);
    EXPECT_FALSE(challenge->Check(missed));

    task->MarkGotOverByAds(challenge->id);
    EXPECT_TRUE(stored.IsGotOver("one", "x") && stored.IsGotOverByAds("one", "x"));
    EXPECT_FALSE(challenge->Locked());
    // Results are stored under the challenge and the task together, so the same task id in another
    // challenge is unaffected.
    EXPECT_FALSE(stored.IsGotOver("two", "x"));

    play->MissCount = 0;
    FinishedSongActivity won(play);
    EXPECT_TRUE(challenge->Check(won));
    EXPECT_TRUE(stored.IsGotOver("one", "x"));
    EXPECT_FALSE(stored.IsGotOverByAds("one", "x"));
    // The change comes after the first answer. Check must repeat that answer for the same activity
    // instead of judging anew.
    play->MissCount = 9;
    EXPECT_TRUE(challenge->Check(won)) << "the same play must get the same answer again";
    EXPECT_FALSE(EmptyChallenge().Check(won));
}

/// Tasks must not have conditions that count several plays, because such tasks could never be finished.
TEST(ChallengeRoad, CanBeWalkedToItsEnds)
{
    auto road = engine::Resources::Load<ChallengeRoadMap>("challenges/RoadMap");
    ASSERT_TRUE(road && road->start);
    std::set<std::string> ids;
    // Holds the challenges that were found but not yet visited.
    std::vector<ChallengeRef> open = {road->start};
    while (!open.empty()) {
        const ChallengeRef challenge = open.back();
        open.pop_back();
        // Stops the test at once, because a road that leads back to itself would keep the loop
        // running forever.
        ASSERT_TRUE(ids.insert(challenge->id).second) << challenge->id << " is reached twice";
        EXPECT_FALSE(challenge->challengeAchievements.empty());
        for (const ChallengeAchievementRef& task : challenge->challengeAchievements) {
            EXPECT_TRUE(task->songFilter && !task->filters.empty()) << challenge->id;
            EXPECT_TRUE(Select<BaseCountableFilter>(task->filters).empty())
                << challenge->id << ": a task must not count several plays";
        }
        open.insert(open.end(), challenge->nextChallenges.begin(), challenge->nextChallenges.end());
    }
    EXPECT_GE(ids.size(), 12);
}
