// Changes from the portal to a game and back, and to the game of a link that arrives meanwhile.
#include "engine/base/Uri.h"
#include "game/ads/AdOnScreen.h"
#include "game/core/AppUtils.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/entries/WebGameDeepLinkResolver.h"
#include "game/webgames/shell/WebShellGame.h"

namespace rvx {

using namespace engine;

namespace {

/// Returns the address to open. The portal may choose the page with which a game begins, but only from the game's own
/// origin, because this page gets the rights of the game.
std::string TargetOf(const WebGameEntry& entry, const std::string& wanted)
{
    const std::optional<Uri> own = Uri::Parse(entry.url), asked = Uri::Parse(wanted);
    const bool isOwn = own && asked && asked->IsWeb() && own->scheme == asked->scheme && own->host == asked->host &&
                       own->port == asked->port;
    return isOwn ? wanted : entry.url;
}

} // namespace

void WebShellGame::OnGameSelected(const WebGameEntryRef& entry, const WebGameSelectedPayload& payload)
{
    if (!entry)
        return DebugLog::LogWarning("WebShellGame received game_selected but could not resolve entry from catalog.");
    if (!UsesDirectUrl())
        return DebugLog::LogWarning("WebShellGame received game_selected but current scene is not configured for "
                                    "direct URL loading.");
    if (isCloseConfirmationPending)
        return DebugLog::LogWarning("WebShellGame ignores game_selected while the player is asked whether to leave.");
    if (state != ShellState::Starting && state != ShellState::Playing)
        return DebugLog::LogWarning("WebShellGame is already switching to a selected game. Ignoring duplicate request "
                                    "for: {}",
                                    entry->gameId);
    const Text target = TargetOf(*entry, payload.url);
    if (target.empty())
        return DebugLog::LogWarning("WebShellGame received game_selected without a valid target URL.");
    if (!entry->HasPackageManifest() && !IsPlayableNow(entry, target)) {
        CommonPopup::ins()->Show("", OfflineNotReadyMessage(*entry), Translated("OK"),
                                 {this, [] { CommonPopup::ins()->Hide(); }}, false);
        return;
    }
    if (activeEntry && activeEntry->gameId == entry->gameId && WebGameEntry::IsSameUrl(GetEffectiveUrl(), target))
        return DebugLog::Log("WebShellGame received game_selected for already active game: {}", entry->gameId);
    const Text before = GetEffectiveUrl();
    if (activeEntry && !before.empty())
        history.push_back({activeEntry, before});
    Start(this, SwitchRoutine({entry, target}, Translated("Opening selected game...")));
}

/// Returns false if there is no network and the game can't be played without one.
bool WebShellGame::IsPlayableNow(const WebGameEntryRef& entry, const Text& url) const
{
    if (!Uri::Parse(url) || AppUtils::IsInternetReachable())
        return true;
    IWebGameCoordinator* coordinator = Coordinator();
    const auto state = coordinator ? coordinator->CacheManager().GetOrCreate(entry) : nullptr;
    return state && state->offlineReady;
}

Routine WebShellGame::SwitchRoutine(ShellHistoryState next, Text notice)
{
    state = ShellState::Switching;
    SceneLoading::Instance()->ShowCustomLoadingText(notice);
    SceneLoading::Instance()->StartLoading();
    overrideUrl = next.url;
    Activate(next.entry);
    webView->StopLoading();
    webView->ResumeMedia(); // closing the last page has silenced all later ones, too
    webView->showsWhenLoaded = true;
    co_await OpenRoutine(LoadWebContentRoutine());
}

/// Stops opening a page after the player has given up waiting. If it hasn't replaced the previous page yet, shows that
/// one again. Otherwise loads the previous page anew.
void WebShellGame::GiveUpOpening()
{
    if (!webView)
        return;
    if (!UsesDirectUrl() && UsesLocalPackage())
        RestoreCacheState(activeEntry);
    webView->StopLoading();
    webView->showsWhenLoaded = false;
    if (history.empty())
        return LeaveScene();
    const ShellHistoryState last = history.back();
    history.pop_back();
    if (state != ShellState::Switching) { // the page before is not open any more
        Start(this, SwitchRoutine(last, Translated("Returning...")));
        return;
    }
    state = ShellState::Playing;
    overrideUrl = last.url;
    Activate(last.entry);
    webView->Show();
    InjectPortalCatalog(); // a portal that was left before it had loaded doesn't have the list yet
}

/// Returns to the previous game. Returns false if there is none, or if the player has done nothing in a page since the
/// last return. So leaving twice in a row leaves the shell, even if pages open others by themselves.
bool WebShellGame::TryGoBack()
{
    if (!targetScene.empty() || !webView || history.empty())
        return false;
    if (!stepBackActs.TakeNew(*webView))
        return false;
    const ShellHistoryState last = history.back();
    history.pop_back();
    ShowAdBefore(true, [this, last] { Start(this, SwitchRoutine(last, Translated("Returning..."))); });
    return true;
}

// Links

void WebShellGame::OnAppLinkReceived(const AppLinkPayload& link)
{
    pendingAppLink = link;
    if (!appLinkRoutine || appLinkRoutine->IsDone())
        appLinkRoutine = Start(this, ProcessAppLinksRoutine());
}

Routine WebShellGame::ProcessAppLinksRoutine()
{
    while (pendingAppLink) {
        // During an advertisement the link waits, because the reward would be lost with this scene.
        while ((state != ShellState::Starting && state != ShellState::Playing) || IsAdOnScreen())
            co_await NextFrame();
        const AppLinkPayload link = *std::exchange(pendingAppLink, std::nullopt);
        co_await HandleAppLinkRoutine(link);
    }
}

Routine WebShellGame::HandleAppLinkRoutine(AppLinkPayload link)
{
    const WebGameEntryRef portal = Catalog() ? Catalog()->PortalEntry() : nullptr;
    const auto launch = WebGameDeepLinkResolver::TryResolveLaunch(link, Catalog(), portal, activeEntry);
    if (!launch && !isCloseConfirmationPending && WebGameDeepLinkResolver::TellMissing(link))
        AppLinkService::ClearPendingPayload(); // otherwise the menu tells the player
    if (!launch)
        co_return;
    AppLinkService::ClearPendingPayload();
    DebugLog::Log("WebShellGame processing runtime app-link launch (scene reload): {}", link.Url);
    SongCatalog::ins->SetGameMode(GameMode::FreePlayHtml5);
    ComingPlay::ins->html5GameData = launch;
    co_await GoToSceneRoutine(Text(SCENE_GAME_WEB_SHELL));
}

} // namespace rvx
