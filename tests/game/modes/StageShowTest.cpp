// Plays songs on their stages, and checks that the singers sing their notes and dance to the beat.
#include "game/modes/StageShow.h"

#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "game/data/GameConfig.h"
#include "game/play/music/MusicController.h"
#include "game/stage/MapData.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

using namespace engine;
using namespace test;
using namespace rvx;

namespace {

// Loads the stage scene in stepped mode, where the frames of the test move the time. The parameter
// is the id of a song.
class StageTest : public PlayTest, public testing::WithParamInterface<const char*> {
protected:
    StageTest()
    {
        Resources::SetFolder(ContentFolder());
        // Without a delay before the music, the song's time runs from the start.
        GameConfig::DELAY_TIME_PLAY_MUSIC = GameConfig::DELAY_TIME_CUSTOM_DEFAULT = 0;
        World::Get().SetStepped(true);
        LoadScene("StageTest");
        Frames(2);
        show = FindFirst<StageShow>();
    }
    ~StageTest() override
    {
        // Leaves the scene while the world is still stepped, so that the stage is gone before
        // normal time returns.
        World::Get().SwitchScene("Next", [] {});
        Frames();
        World::Get().SetStepped(false);
    }

    Ref<StageShow> show;
    LogLines log;
};

/// Returns the name of the pose that a singer takes for a note.
std::string PoseFor(const Character& singer, const BoxBaseData& note)
{
    // The singer may swap lanes, so the number is the mapped lane: a long note mapped to lane 2
    // gives "SingLongStart2".
    return (note.IsLongNote() ? "SingLongStart" : "Sing") + std::to_string(singer.MapSwapLane(note.note_id));
}

} // namespace

TEST_P(StageTest, TheCastSingsInTimeAndKeepsTheBeat)
{
    show->Show(GetParam());
    Frames(6); // some have several stages to load
    MusicController& clock = *show->musicController;
    MapData& stage = *show->mapData;
    std::vector<BoxRef> notes = clock.levelData->boxes;
    ASSERT_GT(notes.size(), 50u);

    size_t next = 0, late = 0;
    int beats = 0, unsung = 0, dances = 0;
    std::string danced;
    // Not every stage has a girlFriendPlayer; the opponent's dance is watched then.
    const Character& drummer = *(stage.girlFriendPlayer ? stage.girlFriendPlayer : stage.opPlayer);
    while (clock.GetCurrentTimePlay() < 60) {
        int before = clock.beatIndex;
        Frames();
        float now = clock.GetCurrentTimePlay();
        const bool isBeat = clock.beatIndex != before;
        beats += isBeat;
        unsung += isBeat && !drummer.curAnim.starts_with("Sing"); // a singing character doesn't dance
        const std::string dance = drummer.curAnim.starts_with("dance") ? drummer.curAnim : "";
        // Counts the starts of dances: a name that stays the same over many frames counts once,
        // and any other pose in between resets it.
        dances += !dance.empty() && dance != danced;
        danced = dance;
        for (; next < notes.size() && notes[next]->start_time <= now; ++next) {
            // When several notes start within one frame, the last one decides the pose, so the
            // earlier ones aren't checked.
            bool isFollowed = next + 1 < notes.size() && notes[next + 1]->start_time <= now;
            if (!isFollowed && notes[next]->isMainNote) {
                Ref<Character> singer = stage.GetPlayers(*notes[next]).front();
                late += singer->curAnim != PoseFor(*singer, *notes[next]);
            }
        }
    }
    EXPECT_EQ(late, 0u) << "notes that were not sung in their frame";
    // At 120 beats a minute, the 60 seconds hold 120 beats, and more than 116 must have been
    // noticed.
    EXPECT_GT(beats, clock.levelData->bpm * 58 / 60);
    if (stage.girlFriendPlayer)
        EXPECT_GT(dances, unsung * 8 / 10);
    EXPECT_EQ(log.Take().find("error"), std::string::npos);
}

INSTANTIATE_TEST_SUITE_P(Songs, StageTest,
                         testing::Values("tutorial", "lamplight-strut", "copper-carnival", "paper-comets",
                                         "storm-kite"),
                         [](const auto& info) {
                             // GoogleTest allows no hyphens in test names, so "storm-kite" becomes
                             // "stormkite".
                             std::string name = info.param;
                             std::erase(name, '-');
                             return name;
                         });

using StageDepth = StageTest;

// Runs without a parameter, so GetParam must not be called here.
TEST_F(StageDepth, LayersFollowTheStageByTheirDepth)
{
    Ref<Object> town = show->mapData->GetObject().Find("Town"), deck = show->mapData->GetObject().Find("Deck");
    Frames(2);
    // Each x is a place, not a step: after 0.5, panning to 1 puts the deck at 1 and not at 1.5.
    // The town follows by 0.3 of the way.
    for (float x : {0.5f, 1.0f, -1.0f}) {
        show->Pan(x);
        Frames();
        EXPECT_FLOAT_EQ(deck->transform.Position().x, x);
        EXPECT_NEAR(town->transform.Position().x, 0.3f * x, 1e-5f);
    }
}
