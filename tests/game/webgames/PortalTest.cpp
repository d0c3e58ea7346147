/*
 * Plays through the web game portal with real pages: opens the list, picks a game, closes it and
 * checks where the player lands. Most steps start something that finishes frames later, so the
 * helpers poll with Wait, and the order of the waits decides which page is being tested. The shell
 * is replaced when a scene loads, so its old reference must become empty before the new page is
 * used. Test servers that stall, answer slowly or vanish show that a game which does not arrive
 * cannot trap the player or return later.
 */
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/input/Links.h"
#include "game/core/AppUtils.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/bridge/WebGameBridgeCoordinator.h"
#include "game/webgames/catalog/PortalLaunch.h"
#include "game/webgames/html5/Html5Game.h"
#include "tests/game/webgames/ShellTest.h"
#include "tests/server/TestServer.h"

using namespace engine;
using namespace rvx;

namespace {

/// Uses the real bridge and the game's own pages.
class PortalTest : public test::ShellTest {
protected:
    PortalTest()
    {
        SetDelivered(ContentFolder() + "/streaming");
        AppUtils::PretendNetwork(true);
        IWebGameBridge::make = make;
    }
    ~PortalTest() override { AppUtils::PretendNetwork({}); }

    // The launch data must be set before the scene loads, because the shell finds there what to
    // open. The first wait is needed when a test opens the portal again; without it the checks
    // could still see the old shell.
    void OpenPortal()
    {
        const auto catalog = Resources::Load<WebGameCatalog>("WebGameCatalog");
        ComingPlay::ins->html5GameData = MakePortalLaunch(catalog->PortalEntry());
        LoadScene("GameWebShell");
        ASSERT_TRUE(Wait([this] { return !shell; })); // the shell that was open before
        WaitForPage();
        ASSERT_TRUE(Shows("Web Games"));
    }
    // The title counts only when loading is over, so the page that is being left is not mistaken
    // for the new one. The web view is tested first because it may not exist yet.
    bool Shows(const std::string& title)
    {
        return Wait([&] { return shell->webView && !shell->webView->IsLoading() && Run("document.title") == title; });
    }
    // The card appears some time after the page, because a script builds the list. The id stands
    // without quotes in the selector, so it must be a valid CSS identifier. The final 0 gives the
    // script a plain result.
    void Pick(const std::string& gameId)
    {
        const std::string card = "document.querySelector('[data-game=" + gameId + "]')";
        ASSERT_TRUE(Wait([&] { return Run("!!" + card) == "true"; }));
        Run(card + ".click(); 0");
    }
    // For pages that ask before they close: the second button agrees to leave, the first stays.
    // Use OnClickClose directly for the list of games, which does not ask.
    void Close()
    {
        shell->OnClickClose();
        ASSERT_TRUE(CommonPopup::ins()->IsShown());
        CommonPopup::ins()->OnClickButton2();
    }
};

} // namespace

TEST_F(PortalTest, LeadsToItsGamesAndBack)
{
    // The answer "Leg los!" below depends on this language.
    StoredSettings().SetInt("CurrentLanguage", 0);
    OpenPortal();
    Pick("spark-catcher");
    EXPECT_TRUE(Shows("Spark Catcher"));
    // Preferred ports begin at 20000, so the leading 2 shows that the game comes from the local
    // server.
    EXPECT_TRUE(shell->webView->Url().starts_with("http://127.0.0.1:2"));
    EXPECT_TRUE(Wait([&] { return Run("say('play')") == "Leg los!"; }));
    EXPECT_EQ(Run("location.search"), "?zovra_package_mode=1&zovra_game_id=spark-catcher");
    Close();
    EXPECT_TRUE(Shows("Web Games"));
    Pick("spark-catcher"); // by a script, because the player has touched nothing
    EXPECT_TRUE(Shows("Spark Catcher"));
    Close();
    EXPECT_TRUE(WaitForScene("Home"));
}

TEST_F(PortalTest, TheListIsLeftWithoutAQuestion)
{
    OpenPortal();
    shell->OnClickClose();
    EXPECT_FALSE(CommonPopup::ins()->IsShown());
    EXPECT_TRUE(WaitForScene("Home"));
}

TEST_F(PortalTest, AGameIsInstalledFromItsServerAndPlaysWithoutIt)
{
    auto server = std::make_unique<test::TestServer>();
    SettingController::CustomWebGameCatalogUrl = server->Address() + "/webgames/catalog.json";
    WebGameCatalogRuntimeLoader loader;
    // The coroutine reaches the loader through the captures of the lambda object, so this object
    // needs a name and must outlive the routine.
    auto load = [&]() -> Routine { co_await loader.EnsureCatalogLoaded(nullptr, true); };
    const RoutineRef loading = Start(LevelController::ins, load());
    // The portal must not open before the catalog of the test server is there, or it would have no
    // card for the game.
    ASSERT_TRUE(Wait([&] { return loader.Catalog() != nullptr; }));
    OpenPortal();
    Pick("lantern-tower");
    EXPECT_TRUE(Shows("Lantern Tower"));
    EXPECT_EQ(Run("tower.floors"), "0");
    Close();
    EXPECT_TRUE(Shows("Web Games"));
    // With the server gone and the network off, the second visit can only succeed from the
    // installed files.
    server.reset();
    AppUtils::PretendNetwork(false);
    Pick("lantern-tower");
    EXPECT_TRUE(Shows("Lantern Tower"));
}

TEST_F(PortalTest, AGameThatNeverArrivesLeadsBackToThePortal)
{
    test::TestServer server({.folder = folder / "served"});
    // Only this address stalls; the other files of the server are answered normally.
    server.SetMode(test::TestServer::Mode::Stalled, "/files/never");
    const std::string never = server.Address() + "/files/never", still = server.Address() + "/files/still/";
    // This page arrives, but its image never does, so the page never finishes loading.
    ASSERT_TRUE(WriteFile(folder / "served/still/index.html", "<img src='" + never + "'>"));
    ASSERT_TRUE(
        WriteFile(folder / "served/still/list.json", R"({"files": [{"path": "index.html", "url": "index.html"}]})"));
    // The first game hangs at its page itself. The second is installed successfully and hangs only
    // while its page is being shown.
    for (const auto& game :
         {std::make_shared<WebGameEntry>(WebGameEntry{.gameId = "never", .url = never, .loadUrlDirectly = true}),
          std::make_shared<WebGameEntry>(WebGameEntry{
              .gameId = "still", .url = still, .webVersion = 1, .packageManifestUrl = still + "list.json"})}) {
        OpenPortal();
        const auto portal = shell->GetObject().Get<WebGameBridgeCoordinator>();
        ASSERT_TRUE(Wait([&] {
            portal->GameSelected(game, {}); // ignored while another page is still opening
            // Leaving is tested in the middle of loading: the game is active and has a real
            // address, but is not finished.
            return shell->activeEntry == game && shell->webView->IsLoading() && shell->webView->Url() != "about:blank";
        }));
        Close();
        EXPECT_TRUE(Shows("Web Games"));
        // A game whose page never finished must not be marked as ready for playing offline.
        EXPECT_FALSE(portal->CacheManager().GetOrCreate(game)->offlineReady) << game->gameId;
    }
}

TEST_F(PortalTest, AGameThatWasGivenUpStaysAway)
{
    test::TestServer server;
    // Slow answers leave time to cancel while a request is under way, and they still arrive
    // afterwards, unlike stalled ones.
    server.SetMode(test::TestServer::Mode::Slow); // no answer for three seconds, or until the mode changes
    const std::string page = server.Address() + "/webgames/lantern-tower/index.html";
    OpenPortal();
    const auto portal = shell->GetObject().Get<WebGameBridgeCoordinator>();
    const auto direct =
        std::make_shared<WebGameEntry>(WebGameEntry{.gameId = "page", .url = page, .loadUrlDirectly = true});
    const auto package = std::make_shared<WebGameEntry>(
        WebGameEntry{.gameId = "package", .url = page, .webVersion = 1, .packageManifestUrl = page + ".json"});
    // The direct page and the package are cancelled with the skip button of the loading screen,
    // then the package once more through the question on closing.
    for (const auto& [game, isAsked] :
         {std::pair(direct, false), std::pair(package, false), std::pair(package, true)}) {
        // Until the list can be clicked.
        ASSERT_TRUE(Wait([&] { return Run("!!document.querySelector('[data-game]')") == "true"; }));
        // Counting from here proves that this round's game has asked the server, not an earlier
        // one.
        const int before = server.Requests();
        ASSERT_TRUE(Wait([&] {
            portal->GameSelected(game, {}); // ignored while another page is still opening
            return shell->activeEntry == game && server.Requests() > before;
        }));
        if (isAsked)
            Close();
        else
            SceneLoading::Instance()->OnClickSkip();
        // Waits for the portal to be active and visible, because the title alone could belong to a
        // page that is still hidden.
        ASSERT_TRUE(Wait([&] { return shell->activeEntry->gameId == "portal" && shell->webView->IsShown(); }));
        EXPECT_TRUE(Shows("Web Games"));
    }
    // Ends the slowness, so that answers still held back come in while another game opens.
    server.SetMode(test::TestServer::Mode::Well);
    Pick("spark-catcher");
    EXPECT_TRUE(Shows("Spark Catcher"));
    Close();
    EXPECT_TRUE(Shows("Web Games")) << "must not open the game that was cancelled";
}

/// Frames from other sites must do so, too, although the browser isolates them.
TEST_F(PortalTest, FramesFollowTheVolumeAndRestWithTheirPage)
{
    test::TestServer server({.folder = folder / "served"});
    const std::string frame = server.Address() + "/files/frame.html";
    ASSERT_TRUE(WriteFile(folder / "served/frame.html",
                          "<script>const sound = new AudioContext(); setInterval(() => parent.postMessage([origin, "
                          "sound.destination.gain.value, sound.state] + '', '*'), 50)</script>"));
    ASSERT_TRUE(WriteFile(folder / "served/page.html",
                          "<script>var heard = {}; onmessage = e => heard[e.origin] = e.data</script><iframe src='" +
                              frame + "'></iframe><iframe src='" + Replace(frame, "127.0.0.1", "localhost") +
                              "'></iframe>"));
    OpenPortal();
    Pick("spark-catcher"); // the list of games would close without a question
    ASSERT_TRUE(Shows("Spark Catcher"));
    // Set before the page loads, so frames that are created later must receive the volume too.
    // 0.25 and 0.5 are exact in binary and so print without extra digits.
    shell->webView->SetVolume(0.25f);
    shell->webView->LoadUrl(server.Address() + "/files/page.html");
    auto areBoth = [&](const std::string& state) {
        const std::string count = "Object.values(heard).filter(text => text.endsWith('" + state + "')).length";
        return Wait([&] { return Run(count) == "2"; });
    };
    EXPECT_TRUE(areBoth(",0.25,running"));
    shell->OnClickClose();
    EXPECT_TRUE(areBoth(",0.25,suspended")) << "must be paused while the question is open";
    // Changed during the pause: the new volume must hold when the sound resumes.
    shell->webView->SetVolume(0.5f);
    CommonPopup::ins()->OnClickButton1();
    EXPECT_TRUE(areBoth(",0.5,running"));
}

TEST_F(PortalTest, ALinkOpensItsGameOnce)
{
    OpenPortal();
    // The old shell must vanish first, because the link loads the scene anew and the title would
    // otherwise be read from the portal.
    AppLinkService::AppLinkReceived.Raise(*AppLinkPayload::ParseUrl("rvx://play?d=1&g=spark-catcher"));
    ASSERT_TRUE(Wait([this] { return !shell; }));
    WaitForPage();
    EXPECT_TRUE(Shows("Spark Catcher"));
    // The parameters of the link stay in front, and those for the package are added behind them.
    EXPECT_EQ(Run("location.search"), "?d=1&g=spark-catcher&_wv=1&zovra_package_mode=1&zovra_game_id=spark-catcher");
    Close();
    EXPECT_TRUE(WaitForScene("Home"));
}

TEST_F(PortalTest, AMissingGameIsToldOfOnce)
{
    // The result is not needed. The call makes sure that the service exists before the link is
    // raised, since an event reaches only those who already listen.
    AppLinkService::Instance();
    OpenPortal();
    LinksToUs::activated.Raise("rvx://play?d=1&g=no-such-game");
    EXPECT_TRUE(Wait([] { return CommonPopup::ins()->IsShown(); }));
    CommonPopup::ins()->OnClickButton1();
    EXPECT_FALSE(AppLinkService::HasPendingPayload()) << "must be cleared, or the menu reports the missing game again";
}

TEST_F(PortalTest, BehindTheGameOfALinkThePortalStandsUpright)
{
    // Replaces the catalog and must therefore come before OpenPortal loads it. The game has the id
    // "wide" but uses the page of Spark Catcher, which is why that title is expected below.
    ASSERT_TRUE(WriteFile(folder / "content/WebGameCatalog.asset", R"(WebGameCatalog
    portalEntry={gameId=portal  title="Web Games"  url=webgames/portal.html  loadUrlDirectly=yes}
    entries=[{gameId=wide  url=webgames/spark-catcher.html  loadUrlDirectly=yes  preferredOrientation=landscape}]
)"));
    OpenPortal();
    AppLinkService::AppLinkReceived.Raise(*AppLinkPayload::ParseUrl("rvx://play?d=1&g=wide"));
    ASSERT_TRUE(Wait([this] { return !shell; }));
    WaitForPage();
    EXPECT_TRUE(Shows("Spark Catcher"));
    EXPECT_GT(Screen::Width(), Screen::Height());
    Close();
    EXPECT_TRUE(Shows("Web Games"));
    EXPECT_EQ(shell->activeEntry->gameId, "portal");
    // Closing must also undo the landscape orientation that the game had asked for.
    EXPECT_LT(Screen::Width(), Screen::Height());
}

TEST_F(PortalTest, SongsCanBeWebGames)
{
    StoredSettings().SetInt("CurrentLanguage", 0);
    OpenAddress("webgames/spark-catcher.html", "GameMusicLoopHtml");
    ASSERT_TRUE(Wait([] { return FindFirst<Html5Game>() && FindFirst<Html5Game>()->webView->IsShown(); }));
    Ref<Html5Game> game = FindFirst<Html5Game>();
    // The page must fill the object of the game completely.
    EXPECT_EQ(game->webView->GetTransform().LocalRect().Size(), game->GetObject().transform.LocalRect().Size());
    EXPECT_EQ(BrowserTest::Run(game->webView, "say('play')"), "Leg los!");
    // The page reports a tap by navigating to an address with a scheme of its own. The game counts
    // it, and the page stays where it is.
    auto tellTap = [&] { BrowserTest::Run(game->webView, "location.href = 'zantu://tap?x=1'; 0"); };
    tellTap();
    EXPECT_FALSE(Wait([&] { return game->tapCount > 0; }, 0.3))
        << "must not count before the player has touched the page";
    EXPECT_TRUE(Wait([&] {                      // as soon as the overlay has gone
        const Vec2 middle = Screen::Size() / 2; // the song is wide in any window
        Tap(middle.x, 960 - middle.y);
        tellTap();
        return game->tapCount > 0;
    }));
    // Leaving for another port of this computer must raise a message instead of opening the
    // address, and the game must still be there afterwards.
    BrowserTest::Run(game->webView, "location.href = 'http://127.0.0.1:50999/'; 0");
    EXPECT_TRUE(Wait([] { return CommonPopup::ins()->IsShown(); }));
    CommonPopup::ins()->OnClickButton1();
    EXPECT_TRUE(Wait([&] { return BrowserTest::Run(game->webView, "document.title") == "Spark Catcher"; }));
    game->OnClickClose();
    EXPECT_TRUE(WaitForScene("ModeSelect5"));
    OpenAddress("missing.html", "GameMusicLoopHtml");
    // The scene before this is already ModeSelect5, so without this wait the next one would
    // succeed at once and prove nothing. The missing page must open its scene first and then be
    // left without any click.
    EXPECT_TRUE(WaitForScene("GameMusicLoopHtml"));
    EXPECT_TRUE(WaitForScene("ModeSelect5"));
}
