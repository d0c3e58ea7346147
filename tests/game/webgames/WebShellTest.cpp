#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Screen.h"
#include "engine/web/WebProgram.h"
#include "game/data/GameConfig.h"
#include "game/levels/LevelController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/shell/WebShellGame.h"
#include "tests/engine/web/BrowserTest.h"

#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;
using namespace rvx;

namespace {

/// Notes what the shell asks of it, and lets the page ask the shell.
struct Bridge : IWebGameBridge {
    explicit Bridge(Calls calls) : calls(std::move(calls)) { current = this; }
    ~Bridge() override { current = nullptr; }
    void Admit(const std::vector<std::string>&) override {}
    void SetActiveEntry(const WebGameEntry*) override {}
    bool TryHandleUrl(const WebMessage& message) override
    {
        asked.push_back(message.address);
        return message.address.starts_with("zovra://bridge");
    }
    void AnnounceNativeReady(std::function<void()> onReady) override
    {
        ++ready;
        onReady();
    }

    Calls calls;
    int ready = 0;
    std::vector<std::string> asked;
    static inline Bridge* current = nullptr;
};

/// The shell with a page of the test's own, and an empty home scene.
class WebShellTest : public test::BrowserTest {
protected:
    WebShellTest()
    {
        namespace fs = std::filesystem;
        const fs::path content = ContentFolder(), own = folder / "content";
        fs::create_directories(own / "scenes");
        for (const fs::directory_entry& entry : fs::directory_iterator(content))
            if (entry.path().extension() == ".template" && entry.path().stem() != "Services")
                fs::copy(entry.path(), own);
        for (const char* name : {"ui", "text", "Audio", "ads"})
            fs::copy(content / name, own / name, fs::copy_options::recursive);
        fs::copy(content / "scenes/GameWebShell.scene", own / "scenes");
        for (const char* name : {"Home", "Leaderboard"})
            EXPECT_TRUE(WriteFile(own / "scenes" / (std::string(name) + ".scene"), "Screen  from=ui/Screen\n"));
        Folders folders = GetFolders();
        folders.streaming = folder.path;
        SetFolders(folders);
        Resources::SetFolder(own);
        IWebGameBridge::make = [](Ref<WebView>, IWebGameBridge::Calls calls) {
            return std::make_unique<Bridge>(std::move(calls));
        };
    }
    ~WebShellTest() override
    {
        IWebGameBridge::make = usual;
        World::Get().SwitchScene("Next", [] {});
        test::Frames();
        Resources::SetFolder(ContentFolder());
        Screen::SetOrientation(ScreenOrientation::AutoRotation);
    }

    static void OpenAddress(const std::string& address)
    {
        if (!LevelController::ins)
            CreateObject("LevelController")->Add<LevelController>();
        LevelController::ins->html5GameData = std::make_shared<Html5GameData>();
        LevelController::ins->html5GameData->fileUrl = address;
        engine::LoadScene("GameWebShell");
    }
    void Open(const std::string& page)
    {
        EXPECT_TRUE(WriteFile(folder / "page.html", page));
        OpenAddress("page.html");
        ASSERT_TRUE(Wait([] { return FindFirst<WebShellGame>() && FindFirst<WebShellGame>()->webView->IsShown(); }));
        shell = FindFirst<WebShellGame>();
    }
    std::string Run(const std::string& script) { return BrowserTest::Run(shell->webView, script); }
    static bool WaitForScene(const std::string& name, double seconds = 10)
    {
        return Wait([&] { return World::Get().ActiveScene() == name; }, seconds);
    }

    Ref<WebShellGame> shell;
    decltype(IWebGameBridge::make) usual = std::exchange(IWebGameBridge::make, {});
};

} // namespace

TEST_F(WebShellTest, ThePageKnowsItsSizeAndThePlayerIsAskedBeforeItGoes)
{
    Open("<script>window.__zovraShutdownHooks = [() => location.href = 'zovra://goodbye']</script>");
    EXPECT_TRUE(Wait([] { return !SceneLoading::Instance()->content->IsActive(); }, 2));
    EXPECT_EQ(Bridge::current->ready, 1);
    EXPECT_TRUE(Wait([&] { return Run("__ZOVRA_WEBVIEW_VIEWPORT__.height") == "960"; }, 3));
    shell->OnClickClose();
    EXPECT_TRUE(CommonPopup::ins()->IsShown());
    CommonPopup::ins()->OnClickButton1(); // no
    EXPECT_TRUE(shell->webView->IsShown());
    shell->OnClickClose();
    Bridge::current->calls.changeScene("Leaderboard"); // not now
    CommonPopup::ins()->OnClickButton2();
    EXPECT_TRUE(Wait([] { return !Bridge::current || !Bridge::current->asked.empty(); }, 5));
    ASSERT_TRUE(Bridge::current);
    EXPECT_EQ(Bridge::current->asked.front(), "zovra://goodbye");
    EXPECT_TRUE(WaitForScene("Home"));
}

TEST_F(WebShellTest, ThePageLeadsToAnotherScene)
{
    Open("<p>");
    Run("location.href = 'zovra://bridge?data=1'; location.href = 'zovra://tap'");
    EXPECT_TRUE(Wait([this] { return shell->webView && Bridge::current->asked.size() == 2; }, 5));
    Bridge::current->calls.changeScene("Nowhere");
    EXPECT_TRUE(shell->webView->IsShown());
    Bridge::current->calls.changeScene("Leaderboard");
    EXPECT_TRUE(WaitForScene("Leaderboard"));
}

TEST_F(WebShellTest, APageThatHangsCanBeClosed)
{
    Open("<p>");
    shell->webView->Run("while (true);");
    shell->OnClickClose();
    CommonPopup::ins()->OnClickButton2();
    EXPECT_TRUE(WaitForScene("Home", 5));
}

TEST_F(WebShellTest, WithoutTheBrowserTheGameSaysSoAndGoesOn)
{
    const std::string browser = std::exchange(WebProgram::browser, "/nowhere");
    OpenAddress("page.html");
    EXPECT_TRUE(Wait([] { return CommonPopup::ins()->IsShown(); }, 5));
    EXPECT_EQ(CommonPopup::ins()->messageText->Text(), "Web games need these packages: chromium-shell");
    CommonPopup::ins()->OnClickButton1();
    EXPECT_TRUE(WaitForScene("Home"));
    WebProgram::browser = browser;
}

TEST_F(WebShellTest, WhatCannotBeOpenedLeadsBack)
{
    for (const char* address : {"http://127.0.0.1:50999/", "missing.html", "../../secret.html", ""}) {
        SCOPED_TRACE(address);
        OpenAddress(address);
        EXPECT_TRUE(Wait([] { return CommonPopup::ins()->IsShown(); }));
        EXPECT_EQ(CommonPopup::ins()->messageText->Text(), "This page can't be opened.");
        CommonPopup::ins()->OnClickButton1();
        EXPECT_TRUE(WaitForScene("Home"));
    }
}

TEST_F(WebShellTest, NothingIsLeftWhenTheGameIsKilled)
{
    const std::string drive = folder / "open.drive";
    ASSERT_TRUE(WriteFile(drive, "size 540 960\nrealtime\ndata " + folder.path +
                                     "/game\nuntil scene Home\nwebgame about:blank\nwait 60\n"));
    const std::string program = BuildFolder() + "/rvx";
    const pid_t game = ::fork();
    if (game == 0) {
        ::setsid(); // one more that must be gone
        ::execl(program.c_str(), program.c_str(), "--drive", drive.c_str(), nullptr);
        ::_exit(1);
    }
    EXPECT_TRUE(Wait([this] { return !Helpers("--type=renderer").empty(); }));
    ::kill(game, SIGKILL);
    ::waitpid(game, nullptr, 0);
    EXPECT_TRUE(Wait([this] { return Helpers().empty(); }, 5));
}
