/*
 * Runs the screens for web games with real browser processes. A test opens a page, lets frames
 * pass until a condition holds, and then acts through the shell, through scripts in the page or
 * through the calls of the test bridge, which also records the addresses that the page asks for.
 * Most checks end with the scene that follows, since leaving a page properly matters as much as
 * showing it.
 */
#include "engine/web/WebProgram.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/html5/Html5Game.h"
#include "tests/game/webgames/ShellTest.h"
#include "tests/server/TestServer.h"

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;
using namespace rvx;
using test::Bridge;
using WebShellTest = test::ShellTest;

TEST_F(WebShellTest, ThePageKnowsItsSizeAndThePlayerIsAskedBeforeItGoes)
{
    // The hook's request for this address is the sign that the page was told about its end before
    // the scene changed.
    Open("<script>window.__zovraShutdownHooks = [() => location.href = 'zovra://goodbye']</script>");
    EXPECT_TRUE(Wait([] { return !SceneLoading::Instance()->content->IsActive(); }));
    EXPECT_EQ(Bridge::current->ready, 1);
    EXPECT_TRUE(Wait([&] { return Run("__ZOVRA_WEBVIEW_VIEWPORT__.height") == "960"; }));
    shell->OnClickClose();
    EXPECT_TRUE(CommonPopup::ins()->IsShown());
    // Going back answers the question with no, so the page stays and closing has to be asked for
    // again.
    CommonPopup::ins()->GoBack();
    EXPECT_TRUE(shell->webView->IsShown());
    shell->OnClickClose();
    Bridge::current->calls.changeScene("Leaderboard"); // ignored while the question is open
    CommonPopup::ins()->OnClickButton2();
    // The bridge can vanish together with the scene, so the wait ends in both cases. The assertion
    // after it then stops the test before a null pointer is used.
    EXPECT_TRUE(Wait([] { return !Bridge::current || !Bridge::current->asked.empty(); }));
    ASSERT_TRUE(Bridge::current);
    EXPECT_EQ(Bridge::current->asked.front(), "zovra://goodbye");
    EXPECT_TRUE(WaitForScene("Home"));
}

TEST_F(WebShellTest, KeysAreMeantForTheWindowBeforeThePage)
{
    Open("<script>let pressed = 0; addEventListener('keydown', () => ++pressed)</script>");
    EXPECT_TRUE(Wait([] { return !SceneLoading::Instance()->content->IsActive(); }));
    // The page counts only presses, so one call adds one, although it sends a press and a release.
    auto pressSpace = [] {
        for (const bool isDown : {true, false}) {
            Input::Get().InjectKey(Key::Space, isDown);
            test::Frames(2);
        }
    };
    pressSpace();
    EXPECT_TRUE(Wait([&] { return Run("pressed") == "1"; }));
    CommonPopup::ins()->Show("", "A notice", "OK", [] { CommonPopup::ins()->Hide(); }, false);
    pressSpace();
    // This condition never holds, so the whole time limit passes. A key that reached the page by
    // mistake gets time to be counted.
    Wait([] { return false; }, 0.3);
    EXPECT_EQ(Run("pressed"), "1");
    Tap(270, 60); // on the shade around the dialog
    CommonPopup::ins()->Hide();
    pressSpace();
    EXPECT_TRUE(Wait([&] { return Run("pressed") == "2"; }))
        << "a click on the dialog must not take the keys from the page";
}

TEST_F(WebShellTest, ThePageLeadsToAnotherScene)
{
    Open("<p>");
    // The second request follows at once, before the first could finish, and neither may be lost.
    Run("location.href = 'zovra://bridge?data=1'; location.href = 'zovra://tap'");
    EXPECT_TRUE(Wait([this] { return shell->webView && Bridge::current->asked.size() == 2; }));
    // An unknown scene must leave the page open. The same call with a known one then shows that
    // the bridge still works.
    Bridge::current->calls.changeScene("Nowhere");
    EXPECT_TRUE(shell->webView->IsShown());
    Bridge::current->calls.changeScene("Leaderboard");
    EXPECT_TRUE(WaitForScene("Leaderboard"));
}

TEST_F(WebShellTest, APageThatHangsCanBeClosed)
{
    Open("<p>");
    // The loop keeps the page from running its hooks or answering, so closing must not depend on
    // either.
    shell->webView->Run("while (true);");
    shell->OnClickClose();
    CommonPopup::ins()->OnClickButton2();
    EXPECT_TRUE(WaitForScene("Home"));
}

TEST_F(WebShellTest, AGameWhosePageOrBrowserDiesIsLeft)
{
    // Looks at the text too, because the question about closing is already open when the processes
    // are killed, and a popup alone would prove nothing.
    auto isTold = [] {
        const Ref<CommonPopup> popup = CommonPopup::ins();
        return popup->IsShown() && popup->messageText->Text() == "This game has stopped unexpectedly.";
    };
    // Chromium passes the first switch to the processes of pages. The second one marks the browser
    // process itself.
    for (const char* part : {"--type=renderer", "--remote-debugging-pipe"}) {
        SCOPED_TRACE(part);
        Open("<p>");
        EXPECT_TRUE(Wait([] { return !SceneLoading::Instance()->content->IsActive(); }));
        shell->OnClickClose(); // the question closes with the page
        for (const int program : Helpers(part))
            ::kill(program, SIGKILL);
        EXPECT_TRUE(Wait(isTold));
        CommonPopup::ins()->OnClickButton1();
        EXPECT_TRUE(WaitForScene("Home"));
    }
    // The other scene with a web page has to react in the same way, but leads back to a different
    // menu.
    OpenAddress("page.html", "GameMusicLoopHtml");
    EXPECT_TRUE(Wait([] { return FindFirst<Html5Game>() && FindFirst<Html5Game>()->webView->IsShown(); }));
    for (const int page : Helpers("--type=renderer"))
        ::kill(page, SIGKILL);
    EXPECT_TRUE(Wait(isTold));
    CommonPopup::ins()->OnClickButton1();
    EXPECT_TRUE(WaitForScene("ModeSelect5"));
}

TEST_F(WebShellTest, WithoutTheBrowserTheGameSaysSoAndGoesOn)
{
    const std::string browser = std::exchange(WebProgram::browser, "/nowhere");
    for (const auto& [scene, next] :
         {std::pair("GameWebShell", "Home"), std::pair("GameMusicLoopHtml", "ModeSelect5")}) {
        OpenAddress("page.html", scene);
        EXPECT_TRUE(Wait([] { return CommonPopup::ins()->IsShown(); }));
        test::Frames(10); // requests to the page fail in the meantime, which must not change the message
        EXPECT_EQ(CommonPopup::ins()->messageText->Text(), "Web games need these packages: chromium-shell");
        CommonPopup::ins()->OnClickButton1();
        EXPECT_TRUE(WaitForScene(next));
    }
    // The path outlives this test. The checks above don't return when they fail, so later tests
    // get the real browser back even then.
    WebProgram::browser = browser;
}

TEST_F(WebShellTest, WhatCannotBeOpenedLeadsBack)
{
    test::TestServer server({.folder = folder / "served"});
    server.SetMode(test::TestServer::Mode::Error, "/files/broken");
    // In order: no server, no such file, a path out of the folder, no address at all, and two
    // error answers from a running server.
    for (const std::string& address :
         {std::string("http://127.0.0.1:50999/"), std::string("missing.html"), std::string("../../secret.html"),
          std::string(), server.Address() + "/files/missing", server.Address() + "/files/broken"}) {
        SCOPED_TRACE(address);
        OpenAddress(address);
        EXPECT_TRUE(Wait([] { return CommonPopup::ins()->IsShown(); }));
        EXPECT_EQ(CommonPopup::ins()->messageText->Text(), "This page can't be opened.");
        CommonPopup::ins()->OnClickButton1();
        EXPECT_TRUE(WaitForScene("Home"));
    }
}

/// Tests a link to an address without a server, and one for which the server sends an error page of its own.
TEST_F(WebShellTest, ADeadLinkLeadsBackToItsPage)
{
    test::TestServer server({.folder = folder / "served"});
    ASSERT_TRUE(WriteFile(folder / "served/page.html", "<title>Alive</title><iframe src='missing'></iframe>"));
    Open("<p>");
    for (const char* link : {"http://127.0.0.1:50999/", "missing"}) {
        SCOPED_TRACE(link);
        shell->webView->LoadUrl(server.Address() + "/files/page.html");
        // In the second round the old page already has this title, so the title counts only once
        // loading has ended.
        EXPECT_TRUE(Wait([&] { return !shell->webView->IsLoading() && Run("document.title") == "Alive"; }));
        EXPECT_FALSE(CommonPopup::ins()->IsShown()) << "a missing frame must not count as a missing page";
        // Taken before the first tap, so that a higher count must come from a tap of this round.
        const int acts = shell->webView->ActCount();
        EXPECT_TRUE(Wait([&] { // until nothing covers the page
            Tap(270, 480);
            return shell->webView->ActCount() > acts;
        }));
        // The 0 at the end makes a plain number the result of the script instead of the address.
        Run("location.href = '" + std::string(link) + "'; 0");
        EXPECT_TRUE(Wait([] { return CommonPopup::ins()->IsShown(); }));
        CommonPopup::ins()->OnClickButton1();
        EXPECT_TRUE(Wait([&] { return !shell->webView->IsMissing() && Run("document.title") == "Alive"; }));
    }
}

TEST_F(WebShellTest, NothingIsLeftWhenTheGameIsKilled)
{
    const std::string drive = folder / "open.drive";
    // The long wait at the end keeps the game running until the test kills it.
    ASSERT_TRUE(WriteFile(drive, "size 540 960\nrealtime\ndata " + folder.path +
                                     "/game\nuntil scene Home\nwebgame about:blank\nwait 60\n"));
    const std::string program = BuildFolder() + "/rvx";
    // If the program can't be started, the child leaves with _exit, so that it doesn't run the
    // exit handlers of the test program.
    const pid_t game = ::fork();
    if (game == 0) {
        ::setsid(); // one more session whose processes must end
        ::execl(program.c_str(), program.c_str(), "--drive", drive.c_str(), nullptr);
        ::_exit(1);
    }
    // Without this wait the last check could pass just because no browser had started yet.
    EXPECT_TRUE(Wait([this] { return !Helpers("--type=renderer").empty(); }));
    ::kill(game, SIGKILL);
    ::waitpid(game, nullptr, 0);
    EXPECT_TRUE(Wait([this] { return Helpers().empty(); }));
}
