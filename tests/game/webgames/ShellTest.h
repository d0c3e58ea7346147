/// Runs the web shell in the real browser, with a replacement for the bridge and an empty home scene.
#pragma once

#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/LevelController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/webgames/shell/WebShellGame.h"
#include "tests/engine/web/BrowserTest.h"

#include <filesystem>

namespace test {

/// A replacement for the bridge. Records the messages of the page, and lets tests make the calls that a page can make.
struct Bridge : rvx::IWebGameBridge {
    // Lets a test reach the bridge that the shell has made for itself. It is null again once that
    // bridge is destroyed.
    explicit Bridge(Calls calls) : calls(std::move(calls)) { current = this; }
    ~Bridge() override { current = nullptr; }
    void Admit(const std::string&, const rvx::WebGameEntry*) override {}
    // Notes every address, including those it leaves to the caller by returning false.
    bool TryHandleUrl(const engine::WebMessage& message) override
    {
        asked.push_back(message.address);
        return message.address.starts_with("zovra://bridge");
    }
    // Reports ready at once, without waiting for an answer from the page.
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

class ShellTest : public BrowserTest {
protected:
    ShellTest()
    {
        namespace fs = std::filesystem;
        // Builds a content folder from copies of what the shell needs, so that the scenes around
        // it can be replaced without touching the real content.
        const fs::path content = engine::ContentFolder(), own = folder / "content";
        fs::create_directories(own / "scenes");
        for (const fs::directory_entry& entry : fs::directory_iterator(content))
            if (entry.path().extension() == ".template" && entry.path().stem() != "Services")
                fs::copy(entry.path(), own);
        fs::copy(content / "WebGameCatalog.asset", own);
        for (const char* name : {"ui", "text", "Audio", "ads"})
            fs::copy(content / name, own / name, fs::copy_options::recursive);
        for (const char* name : {"GameWebShell", "GameMusicLoopHtml"})
            fs::copy(content / "scenes" / (std::string(name) + ".scene"), own / "scenes");
        // The shell can lead to these scenes. Each becomes a bare screen, so a test can wait for
        // its name without loading the real one.
        for (const char* name : {"Home", "Leaderboard", "ModeSelect5"})
            EXPECT_TRUE(engine::WriteFile(own / "scenes" / (std::string(name) + ".scene"), "Screen  from=ui/Screen\n"));
        SetDelivered(folder.path);
        engine::Resources::SetFolder(own);
        // Must be in place before a shell scene loads, because the shell gets its bridge from this
        // function.
        rvx::IWebGameBridge::make = [](engine::Ref<engine::WebView>, rvx::IWebGameBridge::Calls calls) {
            return std::make_unique<Bridge>(std::move(calls));
        };
        if (!rvx::LevelController::ins)
            engine::CreateObject("LevelController")->Add<rvx::LevelController>();
    }
    ~ShellTest() override
    {
        rvx::IWebGameBridge::make = make;
        // Leaves the scene under test and lets a frame pass while the test's content folder is
        // still set. The real folder comes back after that.
        engine::World::Get().SwitchScene("Next", [] {});
        Frames();
        engine::Resources::SetFolder(engine::ContentFolder());
        engine::Screen::SetOrientation(engine::ScreenOrientation::AutoRotation);
    }

    /// Sets the folder with the pages that are delivered with the game.
    static void SetDelivered(const std::string& path)
    {
        // Starts from the current folders, so that the others keep their values.
        engine::Folders folders = engine::GetFolders();
        folders.streaming = path;
        engine::SetFolders(folders);
    }
    static void OpenAddress(const std::string& address, const char* scene = "GameWebShell")
    {
        auto game = std::make_shared<rvx::Html5GameData>();
        game->fileUrl = address;
        // An address such as "page.html" counts as a page in the delivered folder, one that starts
        // with "http" as a page on the network.
        game->isStreamming = !address.starts_with("http");
        // The scene finds its game here, so this comes before LoadScene.
        rvx::ComingPlay::ins->html5GameData = game;
        engine::LoadScene(scene);
    }
    // Writes the page into the folder that the constructor has set as the delivered one, then
    // waits until it is visible.
    void Open(const std::string& page)
    {
        EXPECT_TRUE(engine::WriteFile(folder / "page.html", page));
        OpenAddress("page.html");
        WaitForPage();
    }
    // Sets the shell that Run needs, once its web view exists and is shown. Call it after
    // OpenAddress when a test doesn't go through Open.
    void WaitForPage()
    {
        ASSERT_TRUE(Wait([] {
            auto opened = engine::FindFirst<rvx::WebShellGame>();
            return opened && opened->webView && opened->webView->IsShown();
        }));
        shell = engine::FindFirst<rvx::WebShellGame>();
    }
    std::string Run(const std::string& script) { return BrowserTest::Run(shell->webView, script); }
    static bool WaitForScene(const std::string& name, double seconds = 20)
    {
        return Wait([&] { return engine::World::Get().ActiveScene() == name; }, seconds);
    }

    engine::Ref<rvx::WebShellGame> shell;
    // Initialized before the constructor's body puts the replacement in, so it holds the function
    // that the destructor gives back.
    const decltype(rvx::IWebGameBridge::make) make = rvx::IWebGameBridge::make; ///< makes the real bridge
};

} // namespace test
