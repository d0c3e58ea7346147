/// The screen of web games: a page above the banner, what it is told, and the way out. docs/webgames.md has the tour.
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
    std::shared_ptr<engine::TextAsset> jsStartGame;  ///< runs in each page, a second after it is ready
    std::shared_ptr<Html5GameData> html5GameData;    ///< what to show
    engine::AssetRef<WebGameCatalog> webGameCatalog; ///< as it was delivered
    WebGameEntryRef activeEntry;                     ///< the game of the catalogue that is shown; none for others

    void OnClickClose(); ///< as the player's way out, also by the escape key
    void OnGoToHome();
    void OnTapScreen(); ///< an advertisement after so many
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

    // WebShellGame.cpp: the start
    void CreateBridge();
    engine::Routine StartupRoutine();
    engine::Routine OpenRoutine(engine::Routine load);
    engine::Routine ResolveAndLoadRoutine();

    // ShellEntry.cpp: which game it is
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

    // ShellFrame.cpp: place, size and frame rate
    void OnWebViewShow();
    void ApplyWebViewFrame(bool force);
    static float GetBannerHeight();
    void SendViewportToPage(float width, float height, float bannerHeight);
    engine::Routine PrepareOrientationRoutine();
    void SetWebViewFrameRate();
    void RestoreFrameRate();

    // ShellPage.cpp: between page and game
    void OnWebViewLoadFinish(const Text& error);
    void OnMessage(const engine::WebMessage& message);
    void OnBridgeReady();
    void OnBridgePageEvent(const Text& eventJson);
    void RunStartScript();
    void SendBridgeCommand(const Text& commandJson);
    engine::Routine RunJavaScriptDelayed(Text script, float delay);

    // ShellContent.cpp: what is opened
    bool UsesLocalPackage() const;
    engine::Routine LoadWebContentRoutine();
    engine::Routine LoadRemoteUrlRoutine(Text url);
    engine::Routine LoadLocalHtmlFileRoutine();
    engine::Routine LoadLocalPackageRoutine();
    engine::Routine ServePackage(WebGameEntryRef entry, WebGameInstalledPackageMetadata installed);
    void MarkError(const WebGameEntryRef& entry, const Text& code, const Text& message);
    void MarkAsBefore(const WebGameEntryRef& entry); ///< it isn't being prepared any more
    static Text OfflineNotReadyMessage(const WebGameEntry& entry);
    Text AppendLaunchQuery(const Text& url);
    void BeginLoading(const Text& address);
    engine::Routine ShowUrl(Text address);
    engine::Routine ShowHtml(Text file, Text html);
    engine::Routine WaitForLoadRoutine(Text source);

    // ShellSwitch.cpp: to other games
    struct ShellHistoryState {
        WebGameEntryRef entry;
        Text url;
    };
    void OnGameSelected(const WebGameEntryRef& entry, const WebGameSelectedPayload& payload);
    bool IsPlayableNow(const WebGameEntryRef& entry, const Text& url) const;
    engine::Routine SwitchRoutine(ShellHistoryState next, Text notice);
    void GiveUpOpening(); ///< as the player did
    bool TryGoBack();     ///< to the game before this one
    void OnAppLinkReceived(const AppLinkPayload& link);
    engine::Routine ProcessAppLinksRoutine();
    engine::Routine HandleAppLinkRoutine(AppLinkPayload link);

    // ShellExit.cpp: the way out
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
    void LeaveWithNotice(const Text& message); ///< for whatever can't be shown
    engine::Routine GoToSceneRoutine(Text sceneName);

    std::unique_ptr<IWebGameBridge> bridge;
    IWebGameCoordinator* Coordinator() const; ///< null without one

    WebGameCatalogRuntimeLoader catalogLoader;
    WebGameLocalServer localServer;
    std::vector<ShellHistoryState> history; ///< earlier games of this visit
    PlayerActs stepBackActs;
    Text overrideUrl; ///< of the game that was picked
    std::optional<AppLinkPayload> pendingAppLink;
    engine::RoutineRef appLinkRoutine;

    ShellState state = ShellState::Starting;
    bool isCloseConfirmationPending = false; ///< in each state, because games also load behind the question
    std::optional<Text> loadError;           ///< of the last load: empty if it succeeded, no value until it ends
    Text targetScene;                        ///< the scene that the page has asked for; if empty, the home scene
    int tapCount = 0;
    PlayerActs tapActs{.seen = 0}, deadLinkActs;

    std::optional<int> frameRateBefore; ///< the page; while it is shown

    // At the last change of the frame
    engine::Vec2 lastScreen{-1, -1};
    engine::Rect lastSafeArea{-1, -1, -1, -1};
    float lastBannerHeight = -1;
};

} // namespace rvx
