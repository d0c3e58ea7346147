// Finds the address to show and its game in the list, and passes the list to the portal.
#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "game/data/DebugLog.h"
#include "game/data/SettingController.h"
#include "game/webgames/catalog/WebPortalCatalogVersionStore.h"
#include "game/webgames/shell/ShellScripts.h"
#include "game/webgames/shell/WebShellGame.h"

namespace rvx {

using namespace engine;

namespace {

std::string PortalCacheFolder() { return GetFolders().persistent + "/webview-cache"; }
// The name is a hash of the exact address text, so it has a fixed length and holds none of the
// characters, such as "/" or "?", that a file name can't have. Two addresses that differ only by a
// trailing slash get different files.
std::string PortalCacheFile(const std::string& url) { return PortalCacheFolder() + "/" + Sha1Hex(url) + ".html"; }

} // namespace

bool WebShellGame::UsesDirectUrl() const
{
    // Once an entry is active, it decides alone. The launch data counts only before that, and
    // without either the answer is false.
    return activeEntry ? activeEntry->loadUrlDirectly : html5GameData && html5GameData->loadUrlDirectly;
}

std::string WebShellGame::GetEffectiveUrl() const
{
    if (!html5GameData)
        return "";
    if (!UsesDirectUrl())
        return html5GameData->fileUrl;
    const std::string custom = SettingController::CustomGamePortUrl;
    const std::string portal = Catalog() && Catalog()->HasPortal() ? Catalog()->PortalEntry()->url : "";
    // The first address that isn't empty wins. While `overrideUrl` and the custom setting are
    // empty, the catalog's portal is opened, and the loader's address only if the catalog has
    // none. SwitchRoutine and GiveUpOpening set `overrideUrl`, which then outranks the rest.
    for (const std::string& url : {overrideUrl, custom, portal, WebGameCatalogRuntimeLoader::GetPortalUrl()})
        if (!url.empty())
            return url;
    return html5GameData->fileUrl;
}

/// Returns true if this is the address of the portal. If no portal is known, any page counts as one.
bool WebShellGame::IsPortalUrl(const Text& url) const
{
    const Text portal = Catalog() && Catalog()->HasPortal() ? Catalog()->PortalEntry()->url
                                                            : WebGameCatalogRuntimeLoader::GetPortalUrl();
    return !url.empty() && (portal.empty() || WebGameEntry::IsSameUrl(url, portal));
}

WebGameEntryRef WebShellGame::BuildPortalEntry(const Text& url) const
{
    // Trailing slashes are cut first, so "host/portal//" gives "host/portal/web-package.json" and
    // not a path with empty parts.
    const Text package = url.substr(0, url.find_last_not_of('/') + 1) + "/web-package.json";
    if (Catalog() && Catalog()->HasPortal()) {
        const WebGameEntryRef& portal = Catalog()->PortalEntry();
        // This changes the entry that the catalog shares, not a copy, so GetEffectiveUrl and
        // IsPortalUrl also work with the new address from now on.
        portal->url = url;
        if (portal->HasPackageManifest())
            portal->packageManifestUrl = package;
        return portal;
    }
    // Without a portal in the catalog, a stand-alone entry is made. Its version is at least 1: a
    // loaded version of 0 becomes 1, while 7 stays 7.
    return std::make_shared<WebGameEntry>(
        WebGameEntry{.gameId = "lumora_game_portal",
                     .title = "Lumora Game Portal",
                     .url = url,
                     .scope = "/",
                     .webVersion = std::max<int64_t>(1, catalogLoader.LoadedCatalogVersion()),
                     .packageManifestUrl = package,
                     .loadUrlDirectly = true,
                     .minAppVersion = "1.0.0"});
}

void WebShellGame::ResolveActiveEntry()
{
    // This must come before GetEffectiveUrl, because UsesDirectUrl would otherwise still follow
    // the old entry. It also means that each early return below leaves no active entry.
    activeEntry = nullptr;
    const Text url = GetEffectiveUrl();
    if (!Catalog() || url.empty())
        return;
    // `html5GameData` can't be null here, because GetEffectiveUrl returns an empty address without
    // it.
    WebGameEntryRef entry = Catalog()->FindByGameId(html5GameData->gameId);
    if (entry && IsPortalUrl(url) && !WebGameEntry::IsSameUrl(entry->url, url))
        entry = nullptr; // a link opens the portal first, which then opens the game
    if (!entry)
        entry = Catalog()->FindByUrl(url);
    if (!entry && IsPortalUrl(url))
        entry = BuildPortalEntry(url);
    if (!entry)
        return DebugLog::LogWarning("WebShellGame could not resolve WebGameEntry for url: {}", url);
    DebugLog::Log("WebShellGame resolved active entry: gameId={} url={} packageManifestUrl={} loadUrlDirectly={} "
                  "usesLocalPackage={}",
                  entry->gameId, entry->url, entry->HasPackageManifest() ? entry->packageManifestUrl : "<null>",
                  entry->loadUrlDirectly, entry->HasPackageManifest());
    Activate(entry);
}

/// Makes this the current game, to which commands and reports belong from now on. The previous page can still use its
/// own files until the new one is opened.
void WebShellGame::Activate(const WebGameEntryRef& entry)
{
    activeEntry = entry;
    // Without a coordinator only `activeEntry` changes, which is enough for UsesDirectUrl and the
    // choice of orientation.
    if (IWebGameCoordinator* coordinator = Coordinator()) {
        coordinator->SetCatalog(Catalog());
        coordinator->SetActiveGame(entry);
        coordinator->CacheManager().GetOrCreate(entry);
        if (!UsesLocalPackage())
            coordinator->CacheManager().MarkPreparing(entry);
    }
}

void WebShellGame::CheckPortalCatalogVersion()
{
    const Text url = GetEffectiveUrl();
    const int64_t loaded = catalogLoader.LoadedCatalogVersion();
    if (!UsesDirectUrl() || !IsPortalUrl(url) || loaded < 1)
        return;
    const int64_t stored = WebPortalCatalogVersionStore::GetCatalogVersion(url);
    // Any difference counts, also a step back to a lower version. With 4 stored and 5 loaded the
    // cached page is deleted; with nothing stored yet there is nothing to compare, so it stays.
    if (stored > 0 && stored != loaded) {
        if (const Outcome deleted = DeleteFile(PortalCacheFile(url)); !deleted)
            LogError("{}", deleted.Message());
        DebugLog::Log("WebShellGame invalidated portal cache because catalog version changed: {} -> {}", stored,
                      loaded);
    }
    // The version is also stored on the first visit, so that the next check has something to
    // compare with.
    WebPortalCatalogVersionStore::SetCatalogVersion(url, loaded);
}

void WebShellGame::ClearWebCache()
{
    const Text folder = PortalCacheFolder();
    if (!FolderExists(folder))
        return DebugLog::Log("WebShellGame web cache directory not found: {}", folder);
    if (const Outcome deleted = DeleteFolder(folder); !deleted)
        return LogError("{}", deleted.Message());
    DebugLog::Log("WebShellGame web cache cleared: {}", folder);
}

void WebShellGame::InjectPortalCatalog()
{
    // Only a portal gets the list. OnBridgeReady calls this after each successful load, and
    // GiveUpOpening when it returns to a page that is still open.
    if (!catalogLoader.LoadedCatalogJson().empty() && IsPortalUrl(GetEffectiveUrl()))
        Start(this, RunJavaScriptDelayed(PortalCatalogScript(catalogLoader.LoadedCatalogJson()), 0.05f));
}

} // namespace rvx
