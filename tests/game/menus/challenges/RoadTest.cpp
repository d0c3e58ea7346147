/*
 * Tests the screen of challenges: a road of steps, each with tasks that open a detail panel from
 * which a song is started. Some tests use the road that comes with the game; others put their own
 * ChallengeRoadMap into the controller and call Show to build the steps again. The challenge being
 * played and the scroll position are static in BaseChallenge and outlive the screen, which is how
 * a reopened road finds its place and why the fixture resets them.
 */
#include "engine/base/Unicode.h"
#include "engine/scene/Resources.h"
#include "engine/view/Screen.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/ConfigOverrides.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/menus/challenges/ChallengeController.h"
#include "tests/game/levels/TestLevels.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// Opens the screen of challenges with the game's own road.
class ChallengeScreen : public LevelTest {
protected:
    // Loads the game's real song data instead of a made-up catalogue, because the road and the
    // tests refer to its songs by id.
    ChallengeScreen()
    {
        Screen::Fit(1080, 1920);
        Make(Resources::Load<SongData>("SongData"));
    }
    // Forgets the challenge in play and puts the road back to 1, the position at which an
    // untouched road opens.
    ~ChallengeScreen() override
    {
        BaseChallenge::PlayingChallenge.reset();
        BaseChallenge::PlayingChallengeAchievement.reset();
        BaseChallenge::VerticalMapScrollValue = 1;
    }

    // Builds the screen from nothing, so whatever is still there after a second call was kept
    // outside it. The frames let the road build its steps and settle.
    void Open()
    {
        if (screen)
            DestroyNow(screen);
        screen = Instantiate(Resources::Template("ui/Screen"));
        road = Instantiate(Resources::Template("menu/Challenges"), screen)->Get<ChallengeController>();
        Frames(90);
    }
    // The index counts the tasks of the whole road, across its steps. One beyond the last throws
    // instead of tapping nothing.
    void TapTask(size_t index)
    {
        road->rootContainer->AllInChildren<ChallengeAchievementItemController>().at(index)->OnClick();
        Frames();
    }
    bool IsTaskOpen() const { return road->challengeAchievementDetail->GetObject().IsActive(); }

    Ref<Object> screen;
    Ref<ChallengeController> road;
};

} // namespace

TEST_F(ChallengeScreen, KeepsItsPlaceOnTheRoad)
{
    // Task 5 is locked for a new player and its details would not open.
    ApplicationStorageFactory::Instance().ChallengeStorage.UnlockAllChallenges();
    Open();
    EXPECT_FLOAT_EQ(road->scrollContainer->VerticalPosition(), 1);
    road->scrollContainer->SetVerticalPosition(0.4f);
    TapTask(5);
    ASSERT_TRUE(IsTaskOpen());
    // Starting a play is the moment that has to keep the position, since Open then destroys the
    // screen with its scroll container.
    road->challengeAchievementDetail->OnPlayButtonClicked();
    Open();
    EXPECT_NEAR(road->scrollContainer->VerticalPosition(), 0.4f, 0.01f);
}

TEST_F(ChallengeScreen, OffersNoModeThatIsSwitchedOff)
{
    for (const char* isOn : {"1", "0"}) {
        // The override comes before Open, so the screen is built with it. Both values are tried,
        // so a button that is always hidden would fail as well.
        ASSERT_TRUE(OverrideConfig("ONOTEUP", isOn));
        Open();
        TapTask(0);
        EXPECT_EQ(road->challengeAchievementDetail->noteUpButton->GetObject().IsActive(), *isOn == '1');
    }
    ForgetConfigOverrides();
}

TEST_F(ChallengeScreen, LeadsPastStepsThatAreMissing)
{
    const auto start = std::make_shared<GeneralChallenge>(), next = std::make_shared<GeneralChallenge>();
    // The empty entry stands first, so code that looks at just the first next step would end the
    // road here. The second step has nothing but an empty entry and is the last one.
    start->nextChallenges = {nullptr, next};
    next->nextChallenges = {nullptr};
    const auto map = std::make_shared<ChallengeRoadMap>();
    map->start = start;
    Open();
    road->challengeRoadMap = map;
    road->Show();
    Frames();
    const auto steps = road->rootContainer->AllInChildren<ChallengeItemController>();
    ASSERT_EQ(steps.size(), 2);
    // The bottom part is the link to the next step: there after the first, absent after the last.
    EXPECT_TRUE(steps[0]->bottom->IsActive());
    EXPECT_FALSE(steps[1]->bottom->IsActive()) << "the last step must not be linked to a next one";
    EXPECT_FALSE(next->CanBePassedByAds());
}

/// Players could never pass steps whose songs are missing in a newer list, or can't be played in challenges.
TEST_F(ChallengeScreen, LeadsPastSongsThatAreGone)
{
    // Makes a step with one task for each song id in the list. As a step takes the next one as an
    // argument, the road is put together from its end.
    const auto step = [](const char* id, const char* songs, ChallengeRef next) {
        auto made = std::make_shared<GeneralChallenge>();
        made->id = id;
        for (const std::string& song : Split(songs, " ")) {
            auto task = std::make_shared<ChallengeAchievement>();
            // The mark is replaced by the song's name, so the titles below tell which songs were
            // found.
            task->title = "~songName~";
            auto filter = std::make_shared<SongFilter>();
            filter->targetSpecificSong = true;
            filter->songId = song;
            task->songFilter = filter;
            made->challengeAchievements.push_back(task);
        }
        made->nextChallenges = {std::move(next)};
        return made;
    };
    // The road runs start, first, no, last. Start and "no" have no playable song, first has one
    // beside a missing one, and last has one.
    const auto last = step("last", "storm-kite", nullptr),
               first = step("first", "gone lamplight-strut", step("no", "gone soundcheck", last));
    const auto map = std::make_shared<ChallengeRoadMap>();
    map->start = step("start", "gone", first);
    Open();
    road->challengeRoadMap = map;
    road->Show();
    Frames();
    std::string titles;
    for (const auto& task : road->rootContainer->AllInChildren<ChallengeAchievementItemController>())
        titles += task->txtTitle->Text() + ", ";
    EXPECT_EQ(titles, "Lamplight Strut, Storm Kite, ");
    // Start can't be passed by playing, so it must not block first. The same goes for "no", which
    // lies between first and last.
    EXPECT_TRUE(first->CanPlay);
    EXPECT_TRUE(last->Locked());
    // Index 1 is the one playable task of first. Getting over it must be enough to open last,
    // though the missing song at index 0 was never played.
    first->challengeAchievements[1]->MarkGotOver("first");
    road->Show();
    EXPECT_FALSE(last->Locked());
}

TEST_F(ChallengeScreen, OnlyThePlayerPlaysAndTheWholeSong)
{
    Open();
    TapTask(5);
    EXPECT_FALSE(IsTaskOpen()) << "a locked task must not open";
    TapTask(0);
    ASSERT_TRUE(IsTaskOpen());
    ComingPlay& comingPlay = *ComingPlay::ins;
    // These choices could be left from a play in another mode. A challenge has to drop the bot,
    // the swapped character and the cut from 3 to 5, or its task could be met without singing the
    // whole song.
    comingPlay.isBotPlay = comingPlay.isSwapCharacter = comingPlay.isCustomSong = true;
    comingPlay.startTimeCustom = 3;
    comingPlay.endTimeCustom = 5;
    road->challengeAchievementDetail->OnPlayButtonClicked();
    EXPECT_FALSE(comingPlay.isBotPlay || comingPlay.isSwapCharacter || comingPlay.isCustomSong);
    // A time of 0 or less stands for no cut at that end.
    EXPECT_LE(comingPlay.startTimeCustom, 0);
    EXPECT_LE(comingPlay.endTimeCustom, 0);
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::Challenge);
}
