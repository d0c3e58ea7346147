#include "engine/object/Time.h"
#include "game/core/IFpsCounter.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/shell/ShellScripts.h"
#include "game/webgames/shell/WebShellGame.h"

namespace rvx {

using namespace engine;

namespace {

// Seconds
constexpr float LongestGoodbye = 0.5f; ///< for the page's shutdown script
constexpr float LongestEmptying = 2;

std::string HomeScene()
{
    return GameConfig::WEB_GAME_ONLY == 1 ? std::string(SceneNames::SCENE_HOME) : SceneNames::SCENE_MODE_SELECT();
}

/// Returns the length of this frame. If it is 0, returns a small value, because a timeout would never end otherwise.
float FrameTime() { return Time::UnscaledDelta() > 0 ? Time::UnscaledDelta() : 0.02f; }

/// Returns true for the list of games, which closes without a question because the player loses nothing.
bool IsPortal(const WebGameEntryRef& shown, const AssetRef<WebGameCatalog>& catalog)
{
    return shown && catalog && catalog->HasPortal() && shown->gameId == catalog->PortalEntry()->gameId;
}

} // namespace

// Leaving the page

bool WebShellGame::CanBeLeft() const
{
    return !isCloseConfirmationPending && state != ShellState::Closing && state != ShellState::Leaving;
}

void WebShellGame::OnClickClose()
{
    if (!webView || !CanBeLeft())
        return;
    webView->Show(); // `hidden` is only raised for a shown page, and one that still loads isn't shown yet
    webView->Hide();
}

void WebShellGame::OnWebViewHide()
{
    DebugLog::Log("WebView Hide used mem: {}", IFpsCounter::UseMem);
    if (!CanBeLeft())
        return;
    const bool isSwitching = state == ShellState::Switching || state == ShellState::Opening;
    if (!targetScene.empty() || (!isSwitching && IsPortal(activeEntry, Catalog()))) {
        Start(this, ExitRoutine());
        return;
    }
    isCloseConfirmationPending = true;
    ShowWebViewAgain();
    SendAppPause();
    webView->PauseMedia();
    AskForExit();
}

void WebShellGame::AskForExit()
{
    auto answer = [this](bool leaves) {
        CommonPopup::ins()->Hide();
        isCloseConfirmationPending = false;
        const bool givesUp = leaves && state == ShellState::Switching; // the previous page is still there
        if (leaves && !givesUp) {
            Start(this, ExitRoutine());
            return;
        }
        ShowWebViewAgain();
        webView->ResumeMedia();
        SendAppResume();
        if (givesUp)
            SceneLoading::Instance()->OnClickSkip();
    };
    // The highlighted button is "No", so that players who press Escape and Return by habit don't lose their round.
    const Ref<CommonPopup> popup = CommonPopup::ins();
    popup->Show(Translated("Exit"), Translated("Do you want to exit?"), Translated("No"),
                {this, [answer] { answer(false); }}, Translated("Yes"), {this, [answer] { answer(true); }}, false);
    popup->SetWayBack(popup->button1);
}

void WebShellGame::ShowWebViewAgain()
{
    if (!webView)
        return;
    webView->Show();
    ApplyWebViewFrame(true);
}

/// If the player returns to the program while the question is open, the page stays paused until it is answered.
void WebShellGame::OnPaused(bool isPaused)
{
    if (isPaused)
        SendAppPause();
    else if (CanBeLeft())
        SendAppResume();
}

void WebShellGame::SendAppPause()
{
    if (IWebGameCoordinator* coordinator = Coordinator())
        SendBridgeCommand(coordinator->BuildAppPauseCommand());
}

void WebShellGame::SendAppResume()
{
    if (IWebGameCoordinator* coordinator = Coordinator())
        SendBridgeCommand(coordinator->BuildAppResumeCommand());
}

// Closing the page

Routine WebShellGame::ExitRoutine()
{
    SceneLoading::Instance()->StartLoading();
    co_await TeardownRoutine();
    co_await NextFixedStep(); // so that routines that wait for the page notice that it is gone
    co_await NextFrame();
    if (TryGoBack())
        co_return;
    DestroyWebView();
    LeaveScene();
}

Routine WebShellGame::TeardownRoutine()
{
    if (!webView)
        co_return;
    state = ShellState::Closing;
    co_await ShutdownPageScriptRoutine();
    if (!webView)
        co_return;
    webView->PauseMedia();
    webView->showsWhenLoaded = false;
    webView->StopLoading();
    loadError.reset();
    webView->LoadUrl("about:blank");
    for (float timeout = LongestEmptying; !loadError && webView && timeout > 0; timeout -= FrameTime())
        co_await NextFrame();
    if (!loadError)
        DebugLog::LogWarning("WebShellGame timed out waiting for about:blank during teardown.");
}

Routine WebShellGame::ShutdownPageScriptRoutine()
{
    SendAppPause();
    auto isCompleted = std::make_shared<bool>(false);
    webView->Run(ShutdownScript, this, [isCompleted](const Result<Text>& result) {
        if (result)
            DebugLog::Log("WebShellGame shutdown javascript completed. Result: {}", *result);
        else
            DebugLog::LogWarning("WebShellGame shutdown javascript failed: {}", result.Message());
        *isCompleted = true;
    });
    for (float timeout = LongestGoodbye; !*isCompleted && timeout > 0; timeout -= FrameTime())
        co_await NextFrame();
    co_await NextFrame();
    co_await EndOfFrame();
}

void WebShellGame::DestroyWebView()
{
    if (!webView)
        return;
    webView->StopLoading();
    if (!UsesDirectUrl() || SettingController::IgnoreWebCache)
        webView->ClearCache();
    bridge.reset();
    Destroy(Ref<Object>(&webView->GetObject()));
    webView.Reset();
    DebugLog::Log("Destroy WebView used mem: {}", IFpsCounter::UseMem);
}

// Changing the scene

void WebShellGame::OnGoToHome()
{
    targetScene = HomeScene();
    LeaveScene();
}

void WebShellGame::OnBridgeChangeScene(const Text& sceneName)
{
    if (!targetScene.empty() || !CanBeLeft())
        return DebugLog::LogWarning("WebShellGame is already processing a bridge scene change.");
    if (sceneName.empty())
        return DebugLog::LogWarning("WebShellGame received changeScene with empty scene name.");
    if (!SceneExists(sceneName))
        return DebugLog::LogWarning("WebShellGame received changeScene for scene not in build settings: {}", sceneName);
    targetScene = sceneName;
    if (webView && webView->IsShown())
        webView->Hide(); // OnWebViewHide continues from here
    else
        LeaveScene();
}

void WebShellGame::LeaveScene()
{
    if (std::exchange(state, ShellState::Leaving) == ShellState::Leaving)
        return;
    if (webView) { // so that its sound doesn't play during the advertisement
        webView->PauseMedia();
        webView->Hide();
    }
    const Text target = targetScene.empty() ? HomeScene() : std::exchange(targetScene, "");
    ShowAdBefore(true, [this, target] { Start(this, GoToSceneRoutine(target)); });
}

void WebShellGame::LeaveWithNotice(const Text& message)
{
    SceneLoading::Instance()->EndLoading();
    isCloseConfirmationPending = false; // this dialog replaces the question
    CommonPopup::ins()->Show("", message, Translated("OK"),
                             {this,
                              [this] {
                                  CommonPopup::ins()->Hide();
                                  if (!TryGoBack())
                                      LeaveScene();
                              }},
                             false);
}

Routine WebShellGame::GoToSceneRoutine(Text sceneName)
{
    CommonPopup::ins()->Hide(); // closes a question about this page, which has no meaning any more
    co_await EndOfFrame();
    engine::LoadScene(sceneName);
}

} // namespace rvx
