/*
 * Shows one HTML game in a web view and leads back to the mode selection. OnStarted starts
 * OpenRoutine, which runs LoadRoutine until the page is shown or the player cancels. After that,
 * the events of the web view drive the start script, the count of touches and the handling of dead
 * links. The ways out meet in OnGoToHome, where `isLeaving` makes sure that the screen is left
 * once. The web view can vanish during any wait, so routines check it again afterwards.
 */
#include "game/webgames/html5/Html5Game.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "engine/object/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Screen.h"
#include "game/ads/AdOnScreen.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/progress/PlayerInfoController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "game/webgames/DeadLinks.h"
#include "game/webgames/EscapeKey.h"
#include "game/webgames/PageLoading.h"
#include "game/webgames/TapAds.h"
#include "game/webgames/entries/WebGameEntry.h"
#include "game/webgames/html5/HtmlPage.h"

namespace rvx {

using namespace engine;

namespace {

constexpr float StartScriptDelay = 1; ///< seconds

} // namespace

DESCRIBE(Html5Game)
{
    BASES(SceneController, IOtherPlay)
    FIELDS(webView, jsStartGame)
    RUNTIME(tapCount)
    CALLABLE(OnClickClose, OnGoToHome, OnTapScreen)
}

void Html5Game::OnEnabled()
{
    // These events are shared by all web views, so each handler first checks that the event comes
    // from its own.
    WebView::loadFinished.Add(this, [this](Ref<WebView> view, const std::string& error) {
        if (view == webView)
            OnLoadFinished(error);
    });
    WebView::messageArrived.Add(this, [this](Ref<WebView> view, const WebMessage& message) {
        if (view == webView)
            OnMessage(message);
    });
}

void Html5Game::OnDisabled()
{
    // Handlers are registered under `this`, and without removal they would be called on a screen
    // that is disabled or gone.
    WebView::loadFinished.Remove(this);
    WebView::messageArrived.Remove(this);
}

void Html5Game::OnStarted()
{
    SceneController::OnStarted();
    IOtherPlay::current = this;
    // The game chosen for the coming play replaces one that was set on this object before.
    if (ComingPlay::ins && ComingPlay::ins->html5GameData)
        html5GameData = ComingPlay::ins->html5GameData;
    // Other values, including landscape and an empty text, leave the orientation as it is.
    const std::string orientation = html5GameData ? html5GameData->preferredOrientation : "";
    if (EqualsIgnoreCase(orientation, WebGameEntry::PreferredOrientationPortrait))
        Screen::SetOrientation(ScreenOrientation::Portrait);
    else if (EqualsIgnoreCase(orientation, WebGameEntry::PreferredOrientationAny))
        Screen::SetOrientation(ScreenOrientation::AutoRotation);
    SceneLoadingIcon::Instance()->EndLoading();
    AudioManager2::Instance().StopBGM();
    webView->RegisterScheme("zantu");
    webView->SetVolume(SettingController::CurrentVolume);
    Start(this, OpenRoutine());
}

Routine Html5Game::OpenRoutine()
{
    co_await SceneLoading::Instance()->UntilCancelled(LoadRoutine());
    // The routine may have been stopped at any of its waits, so OnClickClose also removes a web
    // view that is still loading.
    if (SceneLoading::Instance()->IsCancelled())
        OnClickClose();
}

Routine Html5Game::LoadRoutine()
{
    if (const std::string missing = WebView::MissingPackages(); !missing.empty()) {
        LeaveWithNotice(Format(Translated("Web games need these packages: {0}"), missing));
        co_return;
    }
    auto page = std::make_shared<std::string>();
    if (html5GameData)
        co_await HtmlPage::Load(html5GameData, page);
    // An empty page stands for every kind of failure: no game, no file or a failed download.
    if (page->empty()) {
        SceneLoading::Instance()->EndLoading();
        DownloadSongFailPopup(html5GameData ? html5GameData->bannerId : "");
        OnGoToHome();
        co_return;
    }
    // The game can't be null here, because without it the page would have stayed empty. The
    // address depends on the first known file of the song and not on the present one, see
    // HtmlPage::FirstFileOf.
    webView->LoadHtml(*page, HtmlPage::LocalAddress(HtmlPage::FirstFileOf(*html5GameData)) +
                                 "?language=" + SettingController::CurrentLanguageCode());
    co_await UntilPageLoaded(webView);
    SceneLoading::Instance()->EndLoading();
    // The player may have closed the game during the wait, and DestroyWebView clears the
    // reference.
    if (!webView)
        co_return;
    webView->Show();
    // Counted only now, so games that fail to load or are cancelled don't count as played.
    PlayerInfoController::CountTimePlaySong(html5GameData->bannerId);
}

// Events of the page

void Html5Game::OnLoadFinished(const std::string& error)
{
    if (!error.empty()) {
        DebugLog::Log("Webview failed to load requested content. Error: {}", error);
        // While the screen is being left, no further notice appears. An empty reason means that
        // the player stays in the game in spite of the error.
        if (const std::string reason = isLeaving ? "" : WhyToLeave(*webView, deadLinkActs); !reason.empty())
            LeaveWithNotice(reason);
        return;
    }
    DebugLog::Log("Webview finished loading requested content successfully.");
    if (jsStartGame && !jsStartGame->text.empty())
        Start(this, RunJavaScriptDelayed(jsStartGame->text, StartScriptDelay));
}

// Takes the script by value, because the routine goes on after its caller has returned.
Routine Html5Game::RunJavaScriptDelayed(std::string script, float delay)
{
    co_await Seconds(delay);
    if (webView)
        webView->Run(script);
    else
        DebugLog::LogWarning("Html5Game skipped RunJavaScript because webview is null.");
}

void Html5Game::OnMessage(const WebMessage& message)
{
    const std::optional<Uri> address = Uri::Parse(message.address);
    DebugLog::Log("Action: {}", address ? address->host : "");
    // The web view exists here, since the handler in OnEnabled has compared it with the sender.
    if (address && IsTap(*address, *webView, tapActs))
        OnTapScreen();
}

void Html5Game::OnTapScreen() { CountTap(tapCount); }

// Leaving the game

void Html5Game::OnFrame()
{
    // Set again in every frame, so the page is uncovered as soon as the advertisement is gone.
    if (webView)
        webView->SetCovered(IsAdOnScreen());
    if (IsPageEscaped())
        OnClickClose();
}

void Html5Game::OnClickClose()
{
    // Without this check, the escape key could destroy the web view while the way home is already
    // under way.
    if (isLeaving)
        return;
    DestroyWebView();
    OnGoToHome();
}

// Shows the message and leaves only when the player presses OK. Until then `isLeaving` stays
// false.
void Html5Game::LeaveWithNotice(const std::string& message)
{
    SceneLoading::Instance()->EndLoading();
    CommonPopup::ins()->Show("", message, Translated("OK"),
                             {this,
                              [this] {
                                  CommonPopup::ins()->Hide();
                                  OnGoToHome();
                              }},
                             false);
}

void Html5Game::DestroyWebView()
{
    if (!webView)
        return;
    // Must come first, because the page can't run a script once its web view is destroyed.
    webView->Run("vm.runtime.stopAll()");
    webView->StopLoading();
    webView->ClearCache();
    Destroy(Ref<Object>(&webView->GetObject()));
    // An empty reference makes a second call return at once and tells waiting routines that the
    // page is gone.
    webView.Reset();
}

void Html5Game::OnGoToHome()
{
    // The flag is set before the advertisement starts, so a second call in the meantime starts
    // neither another advertisement nor another scene change.
    if (!std::exchange(isLeaving, true))
        ShowAdBefore(true, [this] { Start(this, ReturnRoutine()); });
}

Routine Html5Game::ReturnRoutine()
{
    co_await EndOfFrame();
    engine::LoadScene(SCENE_MODE_SELECT());
}

} // namespace rvx
