/*
 * Controls the panel's state and connects its fields and buttons to settings. OnCreated registers
 * the single instance, builds the elements and then closes the panel; from then on OnFrame
 * compares the permission with the canvas in each frame. Edits are stored at once, and the Refresh
 * methods draw from the stored values, so the settings and not the elements hold the truth. A
 * changed catalogue address is compared on closing, where SetOpen loads the home scene.
 */
#include "game/debug/panel/DebugPanel.h"

#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/debug/console/ConsoleWindow.h"
#include "game/debug/panel/PanelColors.h"
#include "game/menus/home/HomeServices.h"
#include "game/ui/SceneNames.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"
#include "game/webgames/shell/WebShellGame.h"

namespace rvx {

using namespace engine;

DESCRIBE(DebugPanel)
{
    RUNTIME(isOpen, toggleRect, panel, catalogUrlAtOpen)
    CALLABLE(Toggle, SetOpen)
}

// The assignment runs during static initialization, so code that knows just DebugTools can create
// the panel through the pointer. The bool exists to give the assignment a place to run.
static const bool isKnown = (DebugTools::create = &DebugPanel::Create);

void DebugPanel::Create()
{
    // OnCreated sets `instance`, not this method. ins() dereferences it directly afterwards, so
    // Add must have run OnCreated by then.
    if (!instance)
        CreateObject("DebugPanel")->Add<DebugPanel>();
}

DebugPanel& DebugPanel::ins()
{
    Create();
    return *instance;
}

bool DebugPanel::IsAllowed() { return PlayerDataPrefs::isDebugMode && GameConfig::DEBUG_MODE_ENABLE > 0; }

void DebugPanel::OnCreated()
{
    // A second panel removes its whole object and returns before it builds elements, so the first
    // one stays registered.
    if (instance)
        return Destroy(&GetObject());
    instance = this;
    KeepAcrossScenes(&GetObject());
    BuildInterface();
    // Needs the elements from BuildInterface, because SetOpen writes to the panel and the tab's
    // label. `isOpen` is still false here, so no reload starts.
    SetOpen(false);
    canvas->GetObject().SetActive(IsAllowed());
}

void DebugPanel::OnFrame()
{
    const bool isOn = IsAllowed();
    // The canvas is on a child object. Switching it off leaves this component running, so it can
    // switch the canvas on again.
    if (canvas->GetObject().IsActive() != isOn)
        canvas->GetObject().SetActive(isOn);
    if (isOn && Screen::Size() != lastScreen)
        PlaceTab();
    if (!isOn) {
        // Closing takes the normal way through SetOpen, so a changed catalogue address still
        // reloads the home screen when debug mode ends.
        if (isOpen)
            SetOpen(false);
        if (ConsoleWindow::IsOpen())
            ConsoleWindow::Close();
    } else if (Input::Get().WentDown('`')) {
        ConsoleWindow::Toggle();
    }
}

/// Loads the home screen, which reads the catalogue of web games.
static void ReloadCatalog()
{
    SceneLoading::Instance()->StartLoading();
    SceneLoading::Instance()->ShowCustomLoadingText("Reloading catalog...");
    LoadScene(SceneNames::SCENE_HOME);
}

void DebugPanel::SetOpen(bool open)
{
    // Stores the new state and keeps the old one, so that closing a closed panel cannot start a
    // reload.
    const bool wasOpen = std::exchange(isOpen, open);
    panel->SetActive(open);
    toggleLabel->SetText(open ? "X" : "DBG");
    if (open) {
        gamePortUrlField->SetText(SettingController::CustomGamePortUrl);
        // Remembered for the comparison on closing. If the address goes from A to B and back to A
        // while the panel is open, nothing is reloaded.
        catalogUrlAtOpen = SettingController::CustomWebGameCatalogUrl;
        catalogUrlField->SetText(catalogUrlAtOpen);
        RefreshActiveGamePortUrl();
        RefreshActiveCatalogUrl();
        RefreshAutoPlayButtons();
    } else if (wasOpen && SettingController::CustomWebGameCatalogUrl.Read() != catalogUrlAtOpen) {
        ReloadCatalog();
    }
}

// The two addresses

static void ShowAddress(Label& line, const std::string& custom, const std::string& usual)
{
    // An empty custom address means that none is set: the usual one is shown, in its own colour.
    line.SetText(custom.empty() ? usual : custom);
    line.color = custom.empty() ? PanelColors::defaultUrl : PanelColors::customUrl;
}

void DebugPanel::RefreshActiveGamePortUrl()
{
    ShowAddress(*activeGamePortUrlText, SettingController::CustomGamePortUrl,
                WebGameCatalogRuntimeLoader::GetPortalUrl());
}

void DebugPanel::RefreshActiveCatalogUrl()
{
    ShowAddress(*activeCatalogUrlText, SettingController::CustomWebGameCatalogUrl, GameConfig::WEB_GAME_CATALOG_URL);
}

void DebugPanel::OnGamePortUrlEdited(const std::string& url)
{
    // Input of nothing but spaces is trimmed to an empty string and so counts as no custom
    // address.
    SettingController::CustomGamePortUrl = Trim(url);
    RefreshActiveGamePortUrl();
}

void DebugPanel::ClearGamePortUrl()
{
    gamePortUrlField->SetText("");
    // Called directly, so that storing does not depend on whether SetText raises the field's
    // `ended` event.
    OnGamePortUrlEdited("");
}

void DebugPanel::OnCatalogUrlEdited(const std::string& url)
{
    SettingController::CustomWebGameCatalogUrl = Trim(url);
    RefreshActiveCatalogUrl();
}

void DebugPanel::ClearCatalogUrl()
{
    catalogUrlField->SetText("");
    OnCatalogUrlEdited("");
}

// Switches

void DebugPanel::SetButtonActive(const ButtonRef& button, bool active)
{
    // A null button, or one without an image on its own object, is skipped.
    if (Ref<Image> background = button ? button->Get<Image>() : nullptr)
        background->color = active ? PanelColors::activeButton : PanelColors::button;
}

void DebugPanel::SetAutoPlay(bool on)
{
    GameConfig::AUTO_PLAY = on;
    RefreshAutoPlayButtons();
}

void DebugPanel::RefreshAutoPlayButtons()
{
    // Index 0 is the OFF button and index 1 the ON button, so exactly one of the two is
    // highlighted.
    SetButtonActive(autoPlayButtons[0], !GameConfig::AUTO_PLAY);
    SetButtonActive(autoPlayButtons[1], GameConfig::AUTO_PLAY);
}

void DebugPanel::SetIgnoreWebCache(bool ignore)
{
    SettingController::IgnoreWebCache = ignore;
    RefreshWebCacheButtons();
}

void DebugPanel::RefreshWebCacheButtons()
{
    // Not negated, unlike auto play: the OFF button at index 0 means that the cache is ignored.
    SetButtonActive(webCacheButtons[0], SettingController::IgnoreWebCache);
    SetButtonActive(webCacheButtons[1], !SettingController::IgnoreWebCache);
}

void DebugPanel::ClearWebCache() { WebShellGame::ClearWebCache(); }

// Other tools

void DebugPanel::OpenConsole()
{
    SetOpen(false);
    ConsoleWindow::Toggle();
}

void DebugPanel::OpenCharacterBuilder()
{
    SetOpen(false);
    LoadScene("CharacterBuilder");
}

} // namespace rvx
