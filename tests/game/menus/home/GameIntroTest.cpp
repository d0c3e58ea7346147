/*
 * Checks that the home screen shows each offered intro film once and is usable again afterwards.
 * The fixture writes short films and the list that names them into the test's content folder, and
 * then each test opens Home as if the program had just started. What was seen is kept between
 * these starts, so the order of the starts decides which film comes next.
 */
#include "game/data/ApplicationStorageFactory.h"
#include "game/menus/home/GameIntroController.h"
#include "game/menus/home/HomeController.h"
#include "tests/engine/video/TestFilm.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/menus/MenuTest.h"

#include <thread>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// Offers a whole film and a part of another one. A test may write a new list, which replaces this
// one, before it starts the program.
class GameIntroTest : public MenuTest {
protected:
    GameIntroTest()
    {
        Make({"a:week0"});
        Provide("film/first.mkv", engine::test::MakeFilm("matroska", 2));
        Provide("film/second.mkv", engine::test::MakeFilm("matroska", 4));
        Offer("{url=film/first} {url=film/second startTime=1 endTime=2}");
    }

    void Provide(const std::string& file, const std::string& bytes)
    {
        EXPECT_TRUE(WriteFile(folder.path + "/content/" + file, bytes));
    }
    void Offer(const std::string& films)
    {
        Provide("film/Intros.asset", "GameIntroDataConfig  listGameIntroData=[" + films + "]\n");
    }

    /// Opens the home screen as at the start of the program. Uses real time, because no film is shown on the stepped
    /// clock.
    static GameIntroController& StartProgram()
    {
        PlayerDataPrefs::isFirstHomeVisit = true;
        // Leaves the current scene first, so that Home is really opened anew with a new
        // controller. References from an earlier start must not be used after this.
        World::Get().SwitchScene("Next", [] {});
        Frames(2);
        World::Get().SetStepped(false);
        Open("Home");
        World::Get().SetStepped(true);
        return *GameIntroController::ins;
    }
    static bool IsHomeShown()
    {
        // Asks about the whole tree, so the button also counts as hidden when something above it
        // is switched off.
        return FindFirst<HomeController>()->GetObject().Find("SafeArea/Start")->IsActiveInTree();
    }
    static bool IsCinemaShown() { return GameIntroController::ins->gameIntroContainer->IsActive(); }
};

} // namespace

TEST_F(GameIntroTest, EachFilmIsShownOnceAndGivesTheScreenBack)
{
    GameIntroController& first = StartProgram();
    Seconds(0.2);
    EXPECT_TRUE(first.isPlaying);
    EXPECT_FALSE(IsHomeShown());
    Seconds(2.2);
    EXPECT_FALSE(first.isPlaying);
    EXPECT_TRUE(IsHomeShown());
    EXPECT_FALSE(IsCinemaShown());

    GameIntroController& second = StartProgram();
    Seconds(0.2);
    EXPECT_TRUE(second.isPlaying);
    // The film is offered from 1 to 2, so its length must be 1, although the file is longer.
    EXPECT_FLOAT_EQ(second.youtubeVideoPlayer->GetLength(), 1) << "only the chosen part of the film must be played";
    second.OnPaused(true);
    const float paused = second.youtubeVideoPlayer->GetTime();
    Seconds(3);
    EXPECT_EQ(second.youtubeVideoPlayer->GetTime(), paused);
    EXPECT_TRUE(second.isPlaying);
    OfferAds(true);
    // The player returns to the program while an advertisement is still open. Resuming alone must
    // not move the film; only the end of the advertisement does.
    AdsManager::ins->isShowingRewardAds = true;
    second.OnPaused(false);
    Seconds(3);
    EXPECT_EQ(second.youtubeVideoPlayer->GetTime(), paused) << "the film must wait until the advertisement is closed";
    EndAds();
    Seconds(0.2);
    EXPECT_GT(second.youtubeVideoPlayer->GetTime(), paused);
    second.SkipGameIntro();
    EXPECT_TRUE(IsHomeShown());
    Seconds(2);
    EXPECT_FALSE(second.youtubeVideoPlayer->videoComponent->IsPlaying());
    second.OnPaused(true);
    second.OnPaused(false);
    EXPECT_FALSE(second.youtubeVideoPlayer->videoComponent->IsPlaying())
        << "a film that was skipped must not continue when the player returns to the program";

    // Both films were seen, the second one although it was skipped, so this start goes straight to
    // Home.
    EXPECT_FALSE(StartProgram().HasGameIntroAvailable());
    EXPECT_TRUE(IsHomeShown());
}

TEST_F(GameIntroTest, AFilmThatDoesNotComeHoldsNobody)
{
    // An empty file and one that holds a web page instead of a film. Neither may keep the player
    // from Home, and neither counts as seen, so the film is offered again at the next start.
    for (const char* bytes : {"", "<html>no film</html>"}) {
        Provide("film/broken.mkv", bytes);
        Offer("{url=film/broken}");
        GameIntroController& intro = StartProgram();
        Seconds(0.5);
        EXPECT_FALSE(intro.isPlaying);
        EXPECT_TRUE(IsHomeShown());
        EXPECT_TRUE(intro.HasGameIntroAvailable());
    }
    EXPECT_FALSE(ApplicationStorageFactory::Instance().GameIntroStorage.HasSeenGameIntro({"film/broken"}));
}
