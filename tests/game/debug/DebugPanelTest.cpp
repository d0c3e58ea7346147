/*
 * Operates the debug panel inside an open menu scene through its own buttons and fields. The panel
 * is a single object that follows the debug mode from frame to frame, so the tests let frames pass
 * after each change of that mode. Results are read from static configuration, saved settings, the
 * cache folder and the name of the current scene.
 */
#include "game/debug/panel/DebugPanel.h"

#include "engine/input/Input.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/debug/console/ConsoleWindow.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

class DebugPanelTest : public MenuTest {
protected:
    DebugPanelTest()
    {
        Make({"a:w0"});
        Open("ModeSelect5");
        // Debug mode is still off here, which the first test relies on to find the toggle hidden.
        DebugPanel::Create();
        Frames();
    }
    ~DebugPanelTest() override
    {
        PlayerDataPrefs::isDebugMode = false;
        GameConfig::AUTO_PLAY = false;
    }

    static DebugPanel& Panel() { return DebugPanel::ins(); }
    // Buttons are found by object name, so "Clear Web Cache" looks for "Btn_Clear Web Cache".
    static void Press(const char* button) { Panel().panel->Find(std::string("Btn_") + button)->Get<Button>()->Click(); }
};

TEST_F(DebugPanelTest, IsThereInDebugModeOnly)
{
    EXPECT_FALSE(Panel().toggleRect->IsActiveInTree());
    // Outside debug mode this key must not open the console.
    Input::Get().InjectKey('`', true);
    Frames(2);
    EXPECT_FALSE(ConsoleWindow::IsOpen());

    PlayerDataPrefs::isDebugMode = true;
    Frames();
    EXPECT_TRUE(Panel().toggleRect->IsActiveInTree());
    Panel().toggleButton->Click();
    EXPECT_TRUE(Panel().panel->IsActiveInTree());
    EXPECT_EQ(Panel().toggleLabel->Text(), "X");
    Press("Console");
    EXPECT_TRUE(ConsoleWindow::IsOpen() && !Panel().isOpen);
    // Opening the console has closed the panel. It is opened again so that leaving debug mode has
    // both to close.
    Panel().Toggle();

    PlayerDataPrefs::isDebugMode = false;
    Frames();
    EXPECT_FALSE(Panel().isOpen || ConsoleWindow::IsOpen() || Panel().toggleRect->IsActiveInTree());
}

TEST_F(DebugPanelTest, ThereIsOne)
{
    DebugPanel* first = &Panel();
    // A second panel is tried both ways, through Create and as a component added by hand; the
    // first one must remain.
    DebugPanel::Create();
    CreateObject("Another")->Add<DebugPanel>();
    Frames();
    EXPECT_EQ(&Panel(), first);
    EXPECT_EQ(FindAll<DebugPanel>(true).size(), 1u);
}

TEST_F(DebugPanelTest, AnotherCatalogueIsReadWhenItCloses)
{
    PlayerDataPrefs::isDebugMode = true;
    Frames();
    struct Case {
        const char* portal;
        const char* catalog;
        const char* scene;
    };
    // Both fields drop the spaces around the text. Only the case that enters a catalogue leads to
    // Home when the panel closes; a portal alone leaves the menu open.
    for (const Case& c : {Case{" http://here/ ", "", "ModeSelect5"}, Case{"", "http://here/catalog.json ", "Home"}}) {
        Panel().SetOpen(true);
        Panel().gamePortUrlField->ended(c.portal);
        Panel().catalogUrlField->ended(c.catalog);
        // An empty field falls back to the configured default address.
        EXPECT_EQ(Panel().activeCatalogUrlText->Text(),
                  *c.catalog ? "http://here/catalog.json" : GameConfig::WEB_GAME_CATALOG_URL);
        Press("Close");
        // The scene doesn't change within the click, so it gets time to do so.
        Seconds(0.3);
        EXPECT_EQ(Scene(), c.scene);
    }
    EXPECT_EQ(SettingController::CustomWebGameCatalogUrl.Read(), "http://here/catalog.json");
    SettingController::CustomWebGameCatalogUrl = "";
}

TEST_F(DebugPanelTest, SwitchesPlayAndCache)
{
    Panel().autoPlayButtons[1]->Click();
    EXPECT_TRUE(GameConfig::AUTO_PLAY);
    EXPECT_GT(Panel().autoPlayButtons[1]->Get<Image>()->color.g, Panel().autoPlayButtons[0]->Get<Image>()->color.g);
    // The order is the reverse of the auto play buttons: index 0 switches ignoring the cache on,
    // index 1 off.
    Panel().webCacheButtons[0]->Click();
    EXPECT_TRUE(SettingController::IgnoreWebCache);
    Panel().webCacheButtons[1]->Click();
    EXPECT_FALSE(SettingController::IgnoreWebCache);

    const std::string cache = GetFolders().persistent + "/webview-cache";
    // The folder is made here so that its absence afterwards proves the deletion.
    ASSERT_TRUE(CreateFolder(cache));
    Press("Clear Web Cache");
    EXPECT_FALSE(FolderExists(cache));
}
