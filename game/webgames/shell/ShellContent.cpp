// Opens the game in the web view: from its server, from its package on this device, or from one HTML file.
#include "engine/base/Numbers.h"
#include "engine/base/Uri.h"
#include "game/core/IFpsCounter.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/SettingController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/webgames/DeadLinks.h"
#include "game/webgames/PageLoading.h"
#include "game/webgames/html5/HtmlPage.h"
#include "game/webgames/packages/WebGamePackageManager.h"
#include "game/webgames/shell/WebShellGame.h"

namespace rvx {

using namespace engine;

namespace {

// "a.html" with "x=1" becomes "a.html?x=1", and "y=2" added to that gives "a.html?x=1&y=2". An
// empty address stays empty instead of turning into a bare query.
std::string WithQuery(const std::string& address, const std::string& query)
{
    if (address.empty() || query.empty())
        return address;
    return address + (address.find('?') == std::string::npos ? '?' : '&') + query;
}

std::string PackageQuery(const WebGameEntry& entry)
{
    // The id is escaped because a character such as & in it would begin another parameter.
    return "zovra_package_mode=1&zovra_game_id=" + (entry.gameId.empty() ? "unknown" : EscapeUri(entry.gameId));
}

} // namespace

bool WebShellGame::UsesLocalPackage() const
{
    // LoadLocalPackageRoutine uses the entry without testing it, so it may only be called if this
    // is true.
    return html5GameData && activeEntry && activeEntry->HasPackageManifest();
}

/// Adds the query of the link that has opened the game, but only to the first address. Otherwise, the portal would open
/// the game again when the player closes it.
std::string WebShellGame::AppendLaunchQuery(const Text& url)
{
    // Takes the query out of the game data, so call this only for an address that is really about
    // to be loaded.
    return html5GameData ? WithQuery(url, std::exchange(html5GameData->launchQuery, "")) : url;
}

Routine WebShellGame::LoadWebContentRoutine()
{
    // Needed by the routines below, which read the game data without testing it.
    if (!html5GameData) {
        DebugLog::LogError("WebShellGame html5GameData is null.");
        LeaveWithNotice(CannotOpenPage());
        co_return;
    }
    DebugLog::Log("WebShellGame LoadWebContent start: loadUrlDirectly={} ignoreWebCache={} activeEntry={} "
                  "packageManifestUrl={} effectiveUrl={}",
                  UsesDirectUrl(), bool(SettingController::IgnoreWebCache),
                  activeEntry ? activeEntry->gameId : "<null>",
                  UsesLocalPackage() ? activeEntry->packageManifestUrl : "<null>", GetEffectiveUrl());
    co_await PrepareOrientationRoutine();
    if (SettingController::IgnoreWebCache)
        webView->ClearCache();
    // The order matters, because several of these can apply at once: a direct address goes before
    // the package, the package before the entry's online address, and the HTML file is used only
    // if there is no entry.
    if (UsesDirectUrl())
        co_await LoadRemoteUrlRoutine(GetEffectiveUrl());
    else if (UsesLocalPackage())
        co_await LoadLocalPackageRoutine();
    else if (activeEntry)
        co_await LoadRemoteUrlRoutine(overrideUrl.empty() ? activeEntry->url : overrideUrl);
    else
        co_await LoadLocalHtmlFileRoutine();
}

// Takes the address by value, as the other routines here do, because a reference could dangle once
// the routine has been suspended.
Routine WebShellGame::LoadRemoteUrlRoutine(Text url)
{
    // A server may still run for a package that was shown before; this page doesn't need it.
    localServer.Stop();
    const std::optional<Uri> address = Uri::Parse(url);
    if (!address && !url.empty()) { // a page that is delivered with the program
        const Result<Text> page = HtmlPage::ReadDelivered(url);
        if (page)
            co_await ShowHtml(url, *page);
        else
            LeaveWithNotice(CannotOpenPage());
        co_return;
    }
    // Refuses an empty address as well as one that parses but doesn't lead to the web.
    if (!address || !address->IsWeb()) {
        DebugLog::LogError("WebShellGame remote url is empty.");
        LeaveWithNotice(CannotOpenPage());
        co_return;
    }
    // Comes after the checks, so a refused address doesn't use up the launch query.
    Text final = AppendLaunchQuery(url);
    // The time makes the address differ between loads, so a copy cached under an earlier address
    // doesn't match.
    if (SettingController::IgnoreWebCache)
        final = WithQuery(final, "_zovraNoCache=" + std::to_string(WebGameCacheState::NowUnixMs()));
    DebugLog::Log("WebShellGame opening remote url directly: {}", final);
    co_await ShowUrl(final);
}

Routine WebShellGame::LoadLocalHtmlFileRoutine()
{
    localServer.Stop();
    // Load fills the text through this pointer. Text that is still empty afterwards means that
    // there is no page to show.
    auto page = std::make_shared<Text>();
    co_await HtmlPage::Load(html5GameData, page);
    if (page->empty())
        LeaveWithNotice(CannotOpenPage());
    else
        co_await ShowHtml(HtmlPage::FirstFileOf(*html5GameData), *page);
}

// Packages

Routine WebShellGame::LoadLocalPackageRoutine()
{
    // Kept for the whole routine, because activeEntry may change during the waits below.
    const WebGameEntryRef entry = activeEntry;
    // Has to come before the searches below, or they could find the very package that is to be
    // ignored.
    if (SettingController::IgnoreWebCache) {
        DebugLog::Log("WebShellGame ignore cache, clearing cached package for: {}", entry->gameId);
        WebGamePackageManager::ClearCachedPackage(entry);
    }
    if (IWebGameCoordinator* coordinator = Coordinator()) {
        WebGameCacheRegistry& registry = coordinator->CacheManager();
        const auto installed = WebGamePackageManager::TryGetNewestInstalledPackage(entry);
        // A package that is on the disk but not known as ready is recorded with its size and
        // version before the state changes to preparing.
        if (const auto state = registry.GetOrCreate(entry); installed && state && !state->offlineReady)
            registry.MarkReady(entry, installed->estimatedSizeBytes, installed->webVersion);
        registry.MarkPreparing(entry);
    }
    // EnsurePackage reports through callbacks. They share these objects with the routine, which
    // reads them after the wait: an empty `ready` means failure, explained by `code` and
    // `problem`.
    auto ready = std::make_shared<WebGamePackageManager::Installed>();
    auto code = std::make_shared<Text>(), problem = std::make_shared<Text>();
    co_await WebGamePackageManager::EnsurePackage(
        entry, {.onProgress =
                    [](float, const Text& text) {
                        // Progress without a text leaves the last message on the screen.
                        if (!text.empty())
                            SceneLoading::Instance()->ShowCustomLoadingText(text);
                    },
                .onSuccess = [ready](const WebGameInstalledPackageMetadata& installed) { *ready = installed; },
                .onError =
                    [code, problem](const Text& failure, const Text& message) {
                        *code = failure;
                        *problem = message;
                    }});
    // Searched again, because a damaged installation was deleted meanwhile.
    if (const auto fallback = WebGamePackageManager::TryGetNewestInstalledPackage(entry); !*ready && fallback) {
        // If version 5 can't be fetched but 4 is installed, the game runs with 4 and the page gets
        // no error.
        DebugLog::LogWarning("WebShellGame failed to prepare requested package {} for {}. Falling back to installed "
                             "package version {}. Error: {} {}",
                             entry->webVersion, entry->gameId, fallback->webVersion, *code, *problem);
        *ready = fallback;
    }
    if (*ready) {
        co_await ServePackage(entry, **ready);
        co_return;
    }
    DebugLog::LogWarning("WebShellGame failed to prepare package for {}: {} {}", entry->gameId, *code, *problem);
    MarkError(entry, *code, *problem);
    // This code has its own message, because the player can solve the problem by downloading the
    // game once.
    LeaveWithNotice(*code == "OFFLINE_NOT_READY" ? OfflineNotReadyMessage(*entry) : CannotOpenPage());
}

Routine WebShellGame::ServePackage(WebGameEntryRef entry, WebGameInstalledPackageMetadata installed)
{
    // Uses the version of the installed package, not that of the entry, because a fallback can be
    // older.
    const Text root = WebGamePackageManager::GetInstallRoot(entry, installed.webVersion);
    if (const Outcome started = localServer.TryStart(root, entry->GetCacheKey()); !started) {
        DebugLog::LogError("WebShellGame failed to start local server: {}", started.Message());
        MarkError(entry, "LOCAL_SERVER_FAILED", started.Message());
        LeaveWithNotice(CannotOpenPage());
        co_return;
    }
    const Text address = WithQuery(AppendLaunchQuery(localServer.GetUrl(installed.entryPath)), PackageQuery(*entry));
    DebugLog::Log("WebShellGame load package from local server: {}", address);
    co_await ShowUrl(address);
    // ShowUrl also returns normally after a failure, so the result is read from the state. An
    // unset loadError means that the page hasn't reported the end of loading since BeginLoading,
    // an empty one that it loaded, and a text that it failed.
    if (loadError != "" || state == ShellState::Closing) {
        MarkError(entry, "LOAD_FAILED",
                  loadError.value_or("").empty() ? "The page did not finish loading." : *loadError);
        // Leaves before the cleanup below, so older versions stay available as a fallback.
        co_return;
    }
    if (IWebGameCoordinator* coordinator = Coordinator())
        coordinator->CacheManager().MarkReady(entry, installed.estimatedSizeBytes, installed.webVersion);
    // Starts only after the page has loaded, and the routine doesn't wait for it.
    Start(this, WebGamePackageManager::ClearOlderVersions(entry, installed.webVersion));
}

void WebShellGame::MarkError(const WebGameEntryRef& entry, const Text& code, const Text& message)
{
    // Without a coordinator there is no registry, and the error isn't recorded.
    if (IWebGameCoordinator* coordinator = Coordinator())
        coordinator->CacheManager().MarkError(entry, code, message);
}

void WebShellGame::RestoreCacheState(const WebGameEntryRef& entry)
{
    // The state follows what is installed: an older package that still works makes the entry ready
    // again, and only without one does it become an error.
    const auto installed = WebGamePackageManager::TryGetNewestInstalledPackage(entry);
    if (!installed)
        MarkError(entry, "CANCELLED", "The player has stopped waiting for the game.");
    else if (IWebGameCoordinator* coordinator = Coordinator())
        coordinator->CacheManager().MarkReady(entry, installed->estimatedSizeBytes, installed->webVersion);
}

std::string WebShellGame::OfflineNotReadyMessage(const WebGameEntry& entry)
{
    return Format(Translated("{0} has to be downloaded once before it can be played offline."),
                  entry.title.empty() ? Translated("This game") : entry.title);
}

// Loading the page

Routine WebShellGame::ShowUrl(Text address)
{
    // Must come before LoadUrl. It clears the error of the previous page and tells the bridge
    // about the address before the new page can use it.
    BeginLoading(address);
    webView->LoadUrl(address);
    co_await WaitForLoadRoutine(address);
}

Routine WebShellGame::ShowHtml(Text file, Text html)
{
    // The page has no address of its own, so it gets a local one made from its file name; the
    // bridge and the web view must be given the same one.
    const Text address = AppendLaunchQuery(HtmlPage::LocalAddress(file));
    BeginLoading(address);
    webView->LoadHtml(html, address);
    co_await WaitForLoadRoutine(file);
}

void WebShellGame::BeginLoading(const Text& address)
{
    loadError.reset();
    // Only Switching ends here. Closing has to survive, because ServePackage checks it after
    // loading.
    if (state == ShellState::Switching)
        state = ShellState::Opening;
    if (bridge)
        bridge->Admit(address, activeEntry.get());
}

Routine WebShellGame::WaitForLoadRoutine(Text source)
{
    co_await NextFrame();
    co_await NextFrame();
    co_await UntilPageLoaded(webView);
    DebugLog::Log("WebShellGame load content done: {} used mem: {}", source, IFpsCounter::UseMem);
    // The view is tested again because it may have gone during the waits.
    if (!webView || !webView->showsWhenLoaded) // the player has left the page meanwhile
        co_return;
    // Done for failed pages too, so the notice below doesn't appear behind the loading screen.
    SceneLoading::Instance()->EndLoading();
    webView->Show();
    // Still loading with no progress means that the wait ended before anything arrived. A page
    // that has loaded in part stays open.
    const bool isNothingThere = webView->IsLoading() && webView->Progress() == 0;
    if (!loadError.value_or("").empty() || isNothingThere)
        LeaveWithNotice(CannotOpenPage());
}

} // namespace rvx
