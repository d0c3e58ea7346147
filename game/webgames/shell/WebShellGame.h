/// The screen of web games: shows a page above the banner, exchanges messages with it, and leads back to the menus.
/// docs/webgames.md lists its source files.
#pragma once

#include "engine/scene/Package.h"
#include "engine/web/WebView.h"
#include "game/content/Html5GameData.h"
#include "game/core/AppLinkService.h"
#include "game/levels/SceneController.h"
#include "game/stage/PlayUnderWay.h"
#include "game/webgames/PlayerActs.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"
#include "game/webgames/packages/WebGameLocalServer.h"
#include "game/webgames/packages/WebGamePackage.h"
#include "game/webgames/shell/WebShellServices.h"

#include <memory>
#include <string>

namespace rvx {

enum class ShellState {
    Starting,  ///< the first game of the visit is downloaded and loaded
    Playing,   ///< the page is open
    Switching, ///< another game is downloaded, while the page before it is still open
    Opening,   ///< the page of that other game is loading
    Closing,   ///< the page is shut down; after it comes an earlier game or another scene
    Leaving,   ///< another scene will be loaded, whatever else happens
};

class WebShellGame : public SceneController, public IOtherPlay {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::WebView> webView;
    engine::Ref<engine::Object> closeControl;
    std::shared_ptr<engine::TextAsset> jsStartGame;  ///< runs in each page, one second after it is ready
    std::shared_ptr<Html5GameData> html5GameData;    ///< the game to show
    engine::AssetRef<WebGameCatalog> webGameCatalog; ///< the list that is delivered with the program
    WebGameEntryRef activeEntry;                     ///< the current game of the list; null for other pages

    void OnClickClose(); ///< the player wants to leave; also called by the escape key
    void OnGoToHome();
    void OnTapScreen(); ///< shows an advertisement after a number of touches
    static void ClearWebCache();

    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnPaused(bool isPaused) override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    using View = engine::Ref<engine::WebView>;
    using Text = std::string;

    // WebShellGame.cpp: the start of the scene
    void CreateBridge();
    engine::Routine StartupRoutine();
    engine::Routine OpenRoutine(engine::Routine load);
    engine::Routine ResolveAndLoadRoutine();

    // ShellEntry.cpp: finding the address and its game
    const engine::AssetRef<WebGameCatalog>& Catalog() const
    {
        return catalogLoader.Catalog() ? catalogLoader.Catalog() : webGameCatalog;
    }
    bool UsesDirectUrl() const;
    Text GetEffectiveUrl() const;
    bool IsPortalUrl(const Text& url) const;
    WebGameEntryRef BuildPortalEntry(const Text& url) const;
    void ResolveActiveEntry();
    void Activate(const WebGameEntryRef& entry);
    void CheckPortalCatalogVersion();
    void InjectPortalCatalog();

    // ShellFrame.cpp: position, size and frame rate
    void OnWebViewShow();
    void ApplyWebViewFrame(bool force);
    static float GetBannerHeight();
    void SendViewportToPage(float width, float height, float bannerHeight);
    engine::Routine PrepareOrientationRoutine();
    void SetWebViewFrameRate();
    void RestoreFrameRate();

    // ShellPage.cpp: scripts for the page, messages from it
    void OnWebViewLoadFinish(const Text& error);
    void OnMessage(const engine::WebMessage& message);
    void OnBridgeReady();
    void OnBridgePageEvent(const Text& eventJson);
    void RunStartScript();
    void SendBridgeCommand(const Text& commandJson);
    engine::Routine RunJavaScriptDelayed(Text script, float delay);

    // ShellContent.cpp: opening the page or package
    bool UsesLocalPackage() const;
    engine::Routine LoadWebContentRoutine();
    engine::Routine LoadRemoteUrlRoutine(Text url);
    engine::Routine LoadLocalHtmlFileRoutine();
    engine::Routine LoadLocalPackageRoutine();
    engine::Routine ServePackage(WebGameEntryRef entry, WebGameInstalledPackageMetadata installed);
    void MarkError(const WebGameEntryRef& entry, const Text& code, const Text& message);
    void RestoreCacheState(const WebGameEntryRef& entry); ///< after the player has given up waiting for it
    static Text OfflineNotReadyMessage(const WebGameEntry& entry);
    Text AppendLaunchQuery(const Text& url);
    void BeginLoading(const Text& address);
    engine::Routine ShowUrl(Text address);
    engine::Routine ShowHtml(Text file, Text html);
    engine::Routine WaitForLoadRoutine(Text source);

    // ShellSwitch.cpp: changing to other games
    struct ShellHistoryState {
        WebGameEntryRef entry;
        Text url;
    };
    void OnGameSelected(const WebGameEntryRef& entry, const WebGameSelectedPayload& payload);
    bool IsPlayableNow(const WebGameEntryRef& entry, const Text& url) const;
    engine::Routine SwitchRoutine(ShellHistoryState next, Text notice);
    void GiveUpOpening(); ///< after the player has given up waiting
    bool TryGoBack();     ///< returns to the previous game, or false if the shell has to be left
    void OnAppLinkReceived(const AppLinkPayload& link);
    engine::Routine ProcessAppLinksRoutine();
    engine::Routine HandleAppLinkRoutine(AppLinkPayload link);

    // ShellExit.cpp: leaving
    bool CanBeLeft() const; ///< false while the player is asked, and once the page is being closed
    void OnWebViewHide();
    void AskForExit();
    void ShowWebViewAgain();
    void SendAppPause();
    void SendAppResume();
    engine::Routine ExitRoutine();
    engine::Routine TeardownRoutine();
    engine::Routine ShutdownPageScriptRoutine();
    void DestroyWebView();
    void OnBridgeChangeScene(const Text& sceneName);
    void LeaveScene();
    void LeaveWithNotice(const Text& message); ///< used if a page can't be shown
    engine::Routine GoToSceneRoutine(Text sceneName);

    std::unique_ptr<IWebGameBridge> bridge;
    IWebGameCoordinator* Coordinator() const; ///< null if there is none

    WebGameCatalogRuntimeLoader catalogLoader;
    WebGameLocalServer localServer;
    std::vector<ShellHistoryState> history; ///< earlier games of this visit
    PlayerActs stepBackActs;
    Text overrideUrl; ///< the address of the chosen game
    std::optional<AppLinkPayload> pendingAppLink;
    engine::RoutineRef appLinkRoutine;

    ShellState state = ShellState::Starting;
    bool isCloseConfirmationPending = false; ///< in each state, because games also load behind the question
    std::optional<Text> loadError;           ///< of the last load: empty if it succeeded, no value until it ends
    Text targetScene;                        ///< the scene that the page has asked for; if empty, the home scene
    int tapCount = 0;
    PlayerActs tapActs{.seen = 0}, deadLinkActs;

    std::optional<int> frameRateBefore; ///< to restore it afterwards; only set while a page is shown

    // The values for which the page's position was last computed
    engine::Vec2 lastScreen{-1, -1};
    engine::Rect lastSafeArea{-1, -1, -1, -1};
    float lastBannerHeight = -1;
};

} // namespace rvx
