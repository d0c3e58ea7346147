/*
 * These tests change scenes in a small copy of the game's content and check what a player would
 * see. The fixture writes three scenes with the same text, starts in Home and steps time by hand
 * with Frames and Seconds. A test starts a change through the SceneController of the current
 * scene, then reads the active scene, the loading overlay and the message popup. Notes record the
 * order of events: ExitSign adds "exit", and callbacks add their own words. Much of the state is
 * reached through statics, so the fixture and some tests put it back at the end.
 */
#include "game/levels/SceneController.h"

#include "engine/base/BuildFolders.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/view/Display.h"
#include "game/ads/AdsManager.h"
#include "game/ads/LocalAdCard.h"
#include "game/ads/LocalAds.h"
#include "game/data/GameConfig.h"
#include "game/levels/LevelController.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/ui/UiTest.h"
#include "tests/server/TestServer.h"

#include <filesystem>
#include <thread>
#include <tuple>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Stands beside the SceneController in the scene text below, so the note shows that a way out was
// taken and how many times. A second "exit" in the notes would mean that one change was started
// twice.
class ExitSign : public DoTrigger {
public:
    void Describe(Describer&);
    void Trigger() override { Notes().push_back("exit"); }
};
DESCRIBE(ExitSign) { BASES(DoTrigger) }

/// Uses the game's templates and three small scenes: Home, Leaderboard and Game.
class SceneControllerTest : public UiTest {
protected:
    SceneControllerTest()
    {
        namespace fs = std::filesystem;
        const fs::path content = ContentFolder();
        // This loop doesn't go into subfolders, so it takes just the templates that lie directly
        // in the content folder. The four folders below are copied with the recursive option,
        // without which their own subfolders would be missing.
        for (const fs::directory_entry& entry : fs::directory_iterator(content))
            if (entry.path().extension() == ".template" && entry.path().stem() != "Services")
                fs::copy(entry.path(), folder.path);
        for (const char* name : {"ui", "text", "Audio", "ads"})
            fs::copy(content / name, fs::path(folder.path) / name, fs::copy_options::recursive);
        fs::create_directory(folder / "scenes");
        // As the text is the same for the three scenes, a test can tell them apart by the scene's
        // name alone. Both panels start inactive, so a panel that is found open was opened by the
        // code under test.
        const char* screen =
            "Screen  from=ui/Screen\n    +SceneController  listTrigger=[.]  subScenes=[Shop FreePlay]\n"
            "    +ExitSign\n"
            "    Shop  active=no\n    FreePlay  active=no\n";
        for (const char* name : {"Home", "Leaderboard", "Game"})
            EXPECT_TRUE(WriteFile(folder / ("scenes/" + std::string(name) + ".scene"), screen));
        // Comes before the scene is loaded, so that "Home" is read from the small scenes written
        // above.
        Resources::SetFolder(folder.path);
        if (!LevelController::ins)
            CreateObject("LevelController")->Add<LevelController>();
        engine::LoadScene("Home");
        Frames(2);
        // Throws away what the start has noted. TakeNotes empties the list as it reads it, so a
        // later comparison sees just the notes since the last call.
        TakeNotes();
    }
    ~SceneControllerTest() override
    {
        LeaveScene();
        if (AdsManager::ins)
            DestroyNow(&AdsManager::ins->GetObject());
        // The member folder is destroyed after this body has run, so Resources turns back to the
        // normal data while the test folder still exists.
        Resources::SetFolder(GetFolders().data);
        Screen::SetOrientation(ScreenOrientation::AutoRotation);
    }

    // Looks the controller up anew at each call, because each scene file brings its own. After a
    // change of scene, a reference taken earlier belongs to the scene that was left. The result
    // isn't checked, so a scene with a SceneController must be there.
    static SceneController& Controller() { return *FindFirst<SceneController>(); }
    static const std::string& Scene() { return World::Get().ActiveScene(); }

    TestFolder folder;
};

} // namespace

TEST_F(SceneControllerTest, TheOldSceneGoesOnBelowTheOverlayUntilTheNewOneIsThere)
{
    SceneController& home = Controller();
    home.delayTimeBeforeLoading = 0.3f;
    // A delay counted in scaled time would never end at scale 0, so the checks below also prove
    // that the change runs on unscaled time.
    Time::SetScale(0); // as when a player leaves a paused play
    home.LoadScene("Leaderboard");
    home.LoadScene("Game"); // ignored, because a change is under way
    EXPECT_EQ(TakeNotes(), "exit");
    Seconds(0.2);
    EXPECT_FALSE(SceneLoading::Instance()->content->IsActive());
    Seconds(0.15);
    EXPECT_TRUE(SceneLoading::Instance()->content->IsActive());
    EXPECT_EQ(Scene(), "Home");
    Seconds(0.2);
    EXPECT_EQ(Scene(), "Leaderboard");
    // The earlier read took the single "exit", and an empty list here shows that the ignored
    // request for Game wasn't carried out later.
    EXPECT_EQ(TakeNotes(), "");
    Seconds(1);
    EXPECT_FALSE(SceneLoading::Instance()->content->IsActive())
        << "the overlay must close at once if no class of the new screen calls ScreenReady";
}

TEST_F(SceneControllerTest, NoFrameOfAChangeIsEmpty)
{
    auto display = std::move(*Display::Open({.width = 108, .height = 192, .offscreen = true}));
    Controller().LoadScene("Leaderboard");
    for (int frame = 0; frame < 30; ++frame) {
        // Steps a single frame before each look at the screen, so even one black frame while the
        // scenes are swapped fails the test.
        Frames();
        // The violet of the background, which the scene or the overlay shows.
        EXPECT_GT(display->ReadScreen().At(5, 5).b, 40) << "the screen was black in frame " << frame;
    }
    // Proves that the change was complete within the 30 frames, so the loop has watched all of it.
    EXPECT_EQ(Scene(), "Leaderboard");
}

TEST_F(SceneControllerTest, AnAdvertisementHoldsTheNewSceneUntilItCloses)
{
    Ref<Object> object = CreateObject("AdsManager");
    // The object stays off until the network has its card and its fill setting and the manager is
    // added. Switching it on then meets a complete setup.
    object->SetActive(false);
    Ref<LocalAds> network = object->Add<LocalAds>();
    network->card = Resources::Template("ads/FullScreenAd");
    network->interstitial.fill = true;
    object->Add<AdsManager>();
    object->SetActive(true);
    Seconds(31); // longer than the minimum time between advertisements
    Controller().LoadScene("Leaderboard");
    Seconds(1);
    EXPECT_EQ(Scene(), "Home");
    ASSERT_TRUE(FindFirst<LocalAdCard>());
    // The card is still found after these ten seconds, so it is the click and not the passing time
    // that lets the change go on.
    Seconds(10);
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Leaderboard");
}

// No scene file has this name, so the load fails. The overlay must close again, and the controller
// must stop counting the change as under way, or the request for Leaderboard would be ignored like
// the second one in the first test.
TEST_F(SceneControllerTest, AChangeToNowhereLeavesThisSceneInUse)
{
    LogLines log;
    Controller().LoadScene("Nowhere");
    Seconds(1);
    EXPECT_FALSE(SceneLoading::Instance()->content->IsActive());
    Controller().LoadScene("Leaderboard");
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Leaderboard");
}

TEST_F(SceneControllerTest, ANewerLoadTakesThePlaceOfAHeldOne)
{
    Controller().LoadScene("Leaderboard");
    Frames(2);
    // The shared pointer keeps the operation alive after Home and its controller are left, so that
    // its state can still be read at the end.
    std::shared_ptr<SceneLoad> held = Controller().loadSceneOperation;
    // LoadScene would ignore this request, since a change is under way. ChangeScene goes ahead,
    // and the load that was waiting has to be cancelled so that Leaderboard doesn't appear
    // afterwards.
    SceneController::ChangeScene("Game");
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_TRUE(held->IsCancelled());
}

TEST_F(SceneControllerTest, ScenesRememberTheirOpenPanel)
{
    auto isOpen = [](const char* name) { return Controller().GetObject().Find(name)->IsActive(); };
    EXPECT_FALSE(isOpen("FreePlay"));
    Controller().OpenSubScreen("FreePlay");
    for (const char* scene : {"Leaderboard", "Home"}) {
        // Loads past the controller, so the panel must be remembered without its help on the way
        // out. Leaderboard has a FreePlay panel too and must keep it closed, while Home must open
        // its own although the scene text says active=no.
        engine::LoadScene(scene);
        Frames(2);
        EXPECT_EQ(isOpen("FreePlay"), Scene() == "Home");
        EXPECT_FALSE(isOpen("Shop"));
    }
    EXPECT_EQ(Controller().currentSubScreen, "FreePlay");
    // Closing must also wipe the memory, or the reload would open the panel again.
    Controller().OnCloseSubScreen();
    Controller().ReloadScene();
    Frames(2);
    EXPECT_FALSE(isOpen("FreePlay"));
}

TEST_F(SceneControllerTest, NamesAndTheWayTheyLie)
{
    Input::Get().InjectKey('z', true); // a pressed key means that players don't use a touch screen
    EXPECT_EQ(SceneController::SCENE_MODE_SELECT(), "ModeSelect5");
    EXPECT_EQ(SceneController::SCENE_GAME_RESULT(), "GameResult");
    // The two values tell three kinds of scene apart: false and false stays upright in any window,
    // true and true stays wide, and false and true follows the window. A name with no special
    // ending, such as GameOfTomorrow, counts as upright.
    struct Case {
        const char* scene;
        bool liesInUpright, liesInLying; ///< true if the scene is wide in an upright and in a wide window
    } cases[] = {{"Game", false, false},
                 {"GameChallenge", false, false},
                 {"MusicBattle", false, false},
                 {"GameOfTomorrow", false, false},
                 {"GameTwoJivler", false, true},
                 {"GameLandscape", true, true},
                 {"GameDownToUpLandscape", true, true},
                 {"GameMusicLoopHtml", true, true},
                 {"ModeSelect5", false, true},
                 {"GameResult", false, true}};
    for (const Case& c : cases)
        for (bool isWindowLying : {false, true}) {
            // For GameLandscape the first round fits a window of 1080 by 1920, and the screen must
            // still come out wider than it is high.
            Screen::Fit(isWindowLying ? 1920 : 1080, isWindowLying ? 1080 : 1920);
            SceneController::SetScreenOrientation(c.scene);
            Frames();
            EXPECT_EQ(Screen::Width() > Screen::Height(), isWindowLying ? c.liesInLying : c.liesInUpright) << c.scene;
            // Undoes the orientation before the next round, so that a case can't pass with what
            // the case before it has set.
            Screen::SetOrientation(ScreenOrientation::AutoRotation);
            Frames();
        }
    EXPECT_TRUE(SceneController::IsSceneCanGetRewardFromBannerAd("BrindleGame"));
    EXPECT_FALSE(SceneController::IsSceneCanGetRewardFromBannerAd("GameTwoJivler"));
}

TEST_F(SceneControllerTest, AChosenSongLeadsToItsPlay)
{
    auto song = std::make_shared<Song>();
    song->id = "lamplight-strut";
    // Enters a play through the controller of the current scene and gives it half a second. The
    // progress callback cuts the part down to a whole number, so anything below 1 would be noted
    // as "0". The notes "exit 1 ready" thus mean one report of full progress, between the trigger
    // and the callback.
    auto enter = [&](bool changesScene) {
        SceneController& home = Controller();
        Start(&home, home.EnterGameCor(song, GameMode::FreePlay, Difficulty::hard, false, false, changesScene,
                                       {&home, [] { Notes().push_back("ready"); }}, false,
                                       [](float part) { Notes().push_back(std::to_string(int(part))); }));
        Seconds(0.5);
    };
    // Without a change of scene, the trigger, the choice of difficulty and the callback still
    // happen. The controller must be free again afterwards, because the second call uses it too.
    enter(false);
    EXPECT_EQ(TakeNotes(), "exit 1 ready");
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hard);
    EXPECT_EQ(Scene(), "Home");
    EXPECT_FALSE(Controller().isChangingScene);
    Screen::Fit(1920, 1080);
    enter(true);
    EXPECT_EQ(TakeNotes(), "exit 1 ready");
    EXPECT_EQ(Scene(), "Game");
    EXPECT_LT(Screen::Width(), Screen::Height()) << "a play must be upright in a wide window too";
    Controller().LoadScene("Leaderboard");
    Seconds(0.5);
    EXPECT_EQ(Screen::Size(), Vec2(1920, 1080)) << "a menu must fill the window";
}

TEST_F(SceneControllerTest, ASongThatCantBeHadEndsInAMessage)
{
    auto song = std::make_shared<Song>();
    song->id = "far-away";
    // The song isn't in the build and has no address to download from, so entering it can't
    // succeed.
    song->isIncludeInBuild = false;
    engine::LoadScene("Leaderboard");
    Frames(2);
    CreateObject("AdsManager")->Add<AdsManager>(); // it has no advertisements to show
    Start(&Controller(),
          Controller().EnterGameCor(song, GameMode::FreePlay, Difficulty::normal, false, false, true, {}, true));
    Frames(8);
    EXPECT_TRUE(SceneLoading::Instance()->content->IsActive());
    EXPECT_NE(SceneLoading::Instance()->loadingText->Text(), "100%")
        << "must not be complete before anything was downloaded";
    Seconds(0.4);
    EXPECT_FALSE(SceneLoading::Instance()->content->IsActive());
    CommonPopup& popup = *CommonPopup::ins();
    EXPECT_TRUE(popup.IsShown());
    EXPECT_NE(popup.messageText->Text().find("sId: far-away"), std::string::npos);
    // A click beside the message must not close it; the player has to press the button.
    popup.OnClickOutContainer();
    EXPECT_TRUE(popup.IsShown());
    popup.OnClickButton1();
    Frames(2);
    EXPECT_FALSE(popup.IsShown());
    EXPECT_EQ(Scene(), "Leaderboard") << "the player must stay on the same screen";
    EXPECT_FALSE(Controller().isChangingScene);
}

TEST_F(SceneControllerTest, ANetworkIsBlamedOnlyWhenItIsAtFault)
{
    TestServer server;
    server.SetMode(TestServer::Mode::Error);
    const auto song = std::make_shared<Song>();
    song->id = "refused";
    song->isIncludeInBuild = false;
    SongCatalog::ins->listSong = {song};
    // The first address belongs to a server that answers with an error, so the connection itself
    // works and the message must not mention the internet. At the second no server is started, so
    // the connection fails and the message must mention it.
    for (const std::string& address : {server.Address(), std::string("http://127.0.0.1:1")}) {
        song->SetAssetUrls(address + "/files/refused", "", Difficulty::normal);
        Start(&Controller(),
              Controller().EnterGameCor(song, GameMode::FreePlay, Difficulty::normal, false, false, true));
        // The transfer runs in real time while Frames steps the game, so each round sleeps for a
        // millisecond and then steps. The loop ends as soon as the message appears and gives up
        // after 1000 rounds.
        for (int i = 0; i < 1000 && !CommonPopup::ins()->IsShown(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Frames();
        }
        Frames(2);
        const bool isBlamed = CommonPopup::ins()->messageText->Text().find("internet") != std::string::npos;
        EXPECT_EQ(isBlamed, address != server.Address());
        // Closes the message before the next address is tried. If it stayed open, the wait loop
        // would end at once and the old text would be checked.
        CommonPopup::ins()->OnClickButton1();
        EXPECT_FALSE(Controller().isChangingScene);
    }
}

TEST_F(SceneControllerTest, AFailedDownloadOffersOnlyPagesThatExist)
{
    // Copies both settings, since they are static and other tests would otherwise see the values
    // set here.
    const std::pair<std::string, std::string> before{GameConfig::DISCORD_URL, GameConfig::GUIDE_USE_VPN_URL};
    // The round without pages comes first, and the message isn't closed in between. The second
    // round therefore also checks that buttons hidden before are shown again.
    for (const bool exist : {false, true}) {
        GameConfig::DISCORD_URL = GameConfig::GUIDE_USE_VPN_URL = exist ? "https://rvx.example/help" : "";
        SceneController::DownloadSongFailPopup("far-away");
        const CommonPopup& popup = *CommonPopup::ins();
        EXPECT_TRUE(popup.button1->GetObject().IsActive());
        EXPECT_EQ(popup.button2->GetObject().IsActive(), exist);
        EXPECT_EQ(popup.button3->GetObject().IsActive(), exist);
        EXPECT_EQ(popup.messageText->Text().find("Discord") != std::string::npos, exist)
            << "the message must only name Discord if there is a link to it";
    }
    Frames(2);
    CommonPopup::ins()->GoBack(); // closes the message without opening a page
    Frames(2);
    EXPECT_FALSE(CommonPopup::ins()->IsShown());
    std::tie(GameConfig::DISCORD_URL, GameConfig::GUIDE_USE_VPN_URL) = before;
}

TEST_F(SceneControllerTest, WhoDoesntWaitForASongMayGoOnAtOnce)
{
    TestServer server;
    server.SetMode(TestServer::Mode::Stalled);
    auto song = std::make_shared<Song>();
    song->id = "slow";
    song->isIncludeInBuild = false;
    song->SetAssetUrls(server.Address() + "/files/slow", "", Difficulty::normal);
    // Keeps a handle on the routine, to see later that skipping has really ended it and not just
    // hidden the overlay.
    const RoutineRef entering = Start(
        &Controller(), Controller().EnterGameCor(song, GameMode::FreePlay, Difficulty::normal, false, false, true));
    Seconds(0.5);
    // Ignored, because entering the song is still under way. Home is still active after the skip,
    // so the request wasn't kept for later either.
    Controller().LoadScene("Leaderboard");
    SceneLoading::Instance()->OnClickSkip();
    Seconds(0.5);
    EXPECT_TRUE(entering->IsDone());
    EXPECT_FALSE(SceneLoading::Instance()->content->IsActive() || CommonPopup::ins()->IsShown());
    EXPECT_EQ(Scene(), "Home");
    // The same request works now, which shows that skipping has released the controller.
    Controller().LoadScene("Leaderboard");
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Leaderboard");
}
