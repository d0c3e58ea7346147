/*
 * Takes the web shell through its scene: it subscribes to events, prepares the screen, creates the
 * bridge and starts the routine that loads the first game. That routine passes
 * ResolveAndLoadRoutine to OpenRoutine, which waits for it behind the loading screen and then
 * reads `state` to see whether the result still matters. OnFrame meanwhile keeps the page's
 * position and cover up to date and watches for the escape key. Subscriptions from OnEnabled end
 * in OnDisabled, while the bridge and the coordinator's subscription last from OnStarted until
 * OnDestroyed.
 */
#include "game/webgames/shell/WebShellGame.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/ads/AdOnScreen.h"
#include "game/ads/AdsManager.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/layout/BannerArea.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "game/webgames/EscapeKey.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(ShellState, Starting, Playing, Switching, Opening, Closing, Leaving)

DESCRIBE(WebShellGame)
{
    BASES(SceneController, IOtherPlay)
    FIELDS(webView, closeControl, jsStartGame, webGameCatalog)
    RUNTIME(activeEntry, state, isCloseConfirmationPending, tapCount)
    CALLABLE(OnClickClose, OnGoToHome, OnTapScreen)
}

void WebShellGame::OnEnabled()
{
    // The events belong to the class WebView and not to one view, so each handler is wrapped to
    // drop what other views report. `this` is passed as the owner, by which OnDisabled finds the
    // handlers again.
    auto listen = [this]<class... A>(Event<View, A...>& event, auto handle) {
        event.Add(this, [this, handle](View view, A... told) {
            if (view == webView)
                handle(told...);
        });
    };
    listen(WebView::shown, [this] { OnWebViewShow(); });
    listen(WebView::hidden, [this] { OnWebViewHide(); });
    listen(WebView::loadStarted, [] { DebugLog::Log("WebView Load Start"); });
    listen(WebView::loadFinished, [this](const Text& error) { OnWebViewLoadFinish(error); });
    listen(WebView::messageArrived, [this](const WebMessage& message) { OnMessage(message); });
    AppLinkService::AppLinkReceived.Add(this, [this](const AppLinkPayload& link) { OnAppLinkReceived(link); });
    if (BannerArea::ins)
        BannerArea::ins->onSizeChanged.Add(this, [this] { ApplyWebViewFrame(true); });
}

void WebShellGame::OnDisabled()
{
    // These events outlive the shell. A handler left in them would be called with a dangling
    // `this`.
    WebView::shown.Remove(this);
    WebView::hidden.Remove(this);
    WebView::loadStarted.Remove(this);
    WebView::loadFinished.Remove(this);
    WebView::messageArrived.Remove(this);
    AppLinkService::AppLinkReceived.Remove(this);
    if (BannerArea::ins)
        BannerArea::ins->onSizeChanged.Remove(this);
}

void WebShellGame::OnStarted()
{
    SceneController::OnStarted();
    IOtherPlay::current = this;
    if (AdsManager::ins)
        AdsManager::ins->showBannerView(false);
    // Without data from ComingPlay, the shell keeps the `html5GameData` that it already has.
    if (ComingPlay::ins && ComingPlay::ins->html5GameData)
        html5GameData = ComingPlay::ins->html5GameData;
    SceneLoading::Instance()->StartLoading();
    SceneLoading::Instance()->ShowCustomLoadingText(Translated("Loading..."));
    SceneLoadingIcon::Instance()->EndLoading();
    AudioManager2::Instance().StopBGM();

    closeControl->SetActive(GameConfig::ENABLE_CLOSE_WEBVIEW_BUTTON > 0);
    webView->ResumeMedia();
    webView->SetVolume(SettingController::CurrentVolume);
    ApplyWebViewFrame(true);
    webView->showsWhenLoaded = true;
    if (IWebGameCoordinator* coordinator = Coordinator())
        coordinator->GameSelected.Add(this, [this](const WebGameEntryRef& entry, const WebGameSelectedPayload& picked) {
            OnGameSelected(entry, picked);
        });
    // The bridge has to exist before the routine starts, because an address must be admitted to it
    // right before the page is opened.
    CreateBridge();
    Start(this, StartupRoutine());
}

IWebGameCoordinator* WebShellGame::Coordinator() const
{
    // IWebGameCoordinator isn't a Component, so each component is cast to find the first that
    // implements it. Nothing is cached, and callers have to check for null each time.
    for (Component* component : GetObject().Components())
        if (auto* coordinator = dynamic_cast<IWebGameCoordinator*>(component))
            return coordinator;
    return nullptr;
}

void WebShellGame::CreateBridge()
{
    // `make` is an empty function if no bridge is implemented. `bridge` then stays null, and pages
    // run without it.
    if (IWebGameBridge::make)
        bridge = IWebGameBridge::make(webView, {[this] { OnGoToHome(); },
                                                [this](const Text& sceneName) { OnBridgeChangeScene(sceneName); },
                                                [this](const Text& eventJson) { OnBridgePageEvent(eventJson); }});
}

Routine WebShellGame::StartupRoutine()
{
    if (const Text missing = WebView::MissingPackages(); !missing.empty()) {
        LeaveWithNotice(Format(Translated("Web games need these packages: {0}"), missing));
        co_return;
    }
    co_await OpenRoutine(ResolveAndLoadRoutine());
}

/// Loads a game, unless the player gives up the wait.
Routine WebShellGame::OpenRoutine(Routine load)
{
    co_await SceneLoading::Instance()->UntilCancelled(std::move(load));
    // This comes first because the player can leave during the wait. If `state` is already
    // Closing, setting Playing here would make a shell that is shutting down look open again.
    if (state == ShellState::Closing || state == ShellState::Leaving)
        co_return;
    if (SceneLoading::Instance()->IsCancelled())
        GiveUpOpening();
    else
        state = ShellState::Playing;
}

Routine WebShellGame::ResolveAndLoadRoutine()
{
    // Only games with `useWebShell` wait for the catalog. The progress number is ignored, and an
    // empty text leaves the previous one on the screen.
    if (html5GameData && html5GameData->useWebShell)
        co_await catalogLoader.EnsureCatalogLoaded(webGameCatalog, false, [](float, const Text& text) {
            if (!text.empty())
                SceneLoading::Instance()->ShowCustomLoadingText(text);
        });
    // Both steps come after the wait because Catalog() prefers the loaded list and falls back to
    // `webGameCatalog` without it.
    CheckPortalCatalogVersion();
    ResolveActiveEntry();
    co_await LoadWebContentRoutine();
}

void WebShellGame::OnFrame()
{
    ApplyWebViewFrame(false);
    if (webView)
        webView->SetCovered(IsAdOnScreen());
    if (IsPageEscaped())
        OnClickClose();
}

void WebShellGame::OnDestroyed()
{
    RestoreFrameRate();
    if (AdsManager::ins)
        AdsManager::ins->showBannerView(false);
    if (IWebGameCoordinator* coordinator = Coordinator())
        coordinator->GameSelected.Remove(this);
    // From here on, late answers to the page are dropped.
    bridge.reset();
    localServer.Stop();
}

} // namespace rvx
