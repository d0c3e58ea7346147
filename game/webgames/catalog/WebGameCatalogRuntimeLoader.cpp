/*
 * Gets the list of web games from a server, from the copy on disk or from the delivered list, and
 * keeps the result for later screens. EnsureCatalogLoaded either takes over `shared` or runs
 * LoadCatalog, which tries Download, then ReadCopy, and otherwise stays with what FromFallback
 * made. Text from the server and from the disk passes through the same Read. A list accepted there
 * is completed from the delivered one before it becomes `own` and then `shared`. GetPortalUrl
 * needs no loader and never starts a download.
 */
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "engine/object/RecordJson.h"
#include "engine/object/Time.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/core/ProgressValue.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

namespace {

/// Completes an entry from a server with values of the delivered list, because servers don't know which packages are
/// delivered with this program.
void MergeBundledFields(const WebGameEntryRef& target, const WebGameEntryRef& source)
{
    if (!target || !source || !source->IsValid())
        return;
    // A version below 1 means that there is no delivered package, as in HasBundledPackage().
    if (target->bundledWebVersion < 1)
        target->bundledWebVersion = source->bundledWebVersion;
    // Values that the server did set are kept; just empty ones are filled in.
    for (std::string WebGameEntry::* field : {&WebGameEntry::bundledPackageManifestPath, &WebGameEntry::cacheKey})
        if ((*target).*field == "")
            (*target).*field = (*source).*field;
    // A missing value and false look the same here, so a server can't switch this off for a game
    // for which the delivered list sets it.
    target->loadUrlDirectly |= source->loadUrlDirectly;
}

void MergeFromFallback(const WebGameCatalog& catalog, const WebGameCatalog& fallback)
{
    MergeBundledFields(catalog.PortalEntry(), fallback.PortalEntry());
    for (const WebGameEntryRef& entry : catalog.Entries()) {
        if (!entry || !entry->IsValid())
            continue;
        // The id decides first. The address is the second try, so a game that got a new id on the
        // server still finds its delivered entry.
        const WebGameEntryRef same = fallback.FindByGameId(entry->gameId);
        MergeBundledFields(entry, same ? same : fallback.FindByUrl(entry->url));
    }
}

// Copies the entry, because entries are shared and the changed orientation would otherwise show up
// in the delivered list. Returns null for an invalid entry, which FromFallback then leaves out.
WebGameEntryRef Clone(const WebGameEntryRef& entry)
{
    if (!entry || !entry->IsValid())
        return nullptr;
    auto clone = std::make_shared<WebGameEntry>(*entry);
    clone->preferredOrientation = WebGameEntry::NormalizeOrientation(entry->preferredOrientation);
    return clone;
}

} // namespace

// Set at the end of LoadCatalog, and not at all if no address is configured.
WebGameCatalogRuntimeLoader::Loaded WebGameCatalogRuntimeLoader::shared;

std::string WebGameCatalogRuntimeLoader::GetCatalogUrl()
{
    const std::string custom = SettingController::CustomWebGameCatalogUrl;
    return custom.empty() ? GameConfig::WEB_GAME_CATALOG_URL : custom;
}

std::string WebGameCatalogRuntimeLoader::GetCacheFilePath(const std::string& catalogUrl)
{
    // The hash gives each address its own file, so a copy from one server is never taken for the
    // list of another. It also keeps the characters of the address out of the path.
    return GetFolders().persistent + "/web-game-catalog-cache/" + Sha1Hex(catalogUrl) + ".json";
}

/// If the last download failed, tries again as soon as a caller allows downloads. Otherwise new games would stay
/// hidden.
Routine WebGameCatalogRuntimeLoader::EnsureCatalogLoaded(CatalogRef fallback, bool allowDownload, OnProgress onProgress)
{
    const std::string url = GetCatalogUrl();
    if (!url.empty() && shared.catalog && EqualsIgnoreCase(shared.url, url) && (shared.isFromServer || !allowDownload))
        own = shared;
    else
        co_await LoadCatalog(fallback, allowDownload, onProgress);
}

Routine WebGameCatalogRuntimeLoader::LoadCatalog(CatalogRef fallback, bool allowDownload, OnProgress onProgress)
{
    const std::string url = GetCatalogUrl();
    // Set before the first wait, so that Catalog() already gives the delivered list while the
    // download runs.
    own = FromFallback(fallback);
    if (url.empty())
        co_return;
    const std::string copy = GetCacheFilePath(url);
    // Deleted before the download, so if that fails, the old copy can't be used either and the
    // delivered list remains.
    if (SettingController::IgnoreWebCache)
        (void)DeleteFile(copy);
    if (onProgress)
        onProgress(0, Translated("Loading..."));
    // `isFromServer` stays false for a list from the disk. This is what makes EnsureCatalogLoaded
    // try again later.
    Loaded loaded{.url = url};
    if (allowDownload) {
        auto json = std::make_shared<std::string>();
        co_await Download(url, onProgress, json);
        // The text is written to the disk only after Read has accepted it, so an error page can't
        // replace a good copy. If writing fails, the new list is used all the same.
        loaded.isFromServer = Read(*json, loaded);
        if (!loaded.isFromServer)
            DebugLog::LogWarning("WebGameCatalogRuntimeLoader failed to download catalog. Trying cache...");
        else if (const Outcome kept = WriteFile(copy, *json); !kept)
            DebugLog::LogWarning("WebGameCatalogRuntimeLoader could not write catalog cache file: {}", kept.Message());
    }
    if (loaded.isFromServer || ReadCopy(loaded)) {
        // Changes the entries of the loaded list in place. `loaded.json` remains the text as it
        // was received, without the values that are added here.
        if (fallback)
            MergeFromFallback(*loaded.catalog, *fallback);
        own = loaded;
    } else {
        DebugLog::LogWarning(allowDownload ? "WebGameCatalogRuntimeLoader no valid cache found. Falling back to "
                                             "default catalog asset."
                                           : "WebGameCatalogRuntimeLoader cache-only load has no valid cache. Falling "
                                             "back to default catalog asset.");
        // With the address set, later calls that don't allow downloads take over this result
        // instead of looking for a copy again.
        own.url = url;
    }
    shared = own;
}

// Passes on the steps of the download and puts the text into `json`. If it gives up or gets no
// response, `json` stays empty, which Read rejects, so the caller goes on with the copy.
Routine WebGameCatalogRuntimeLoader::Download(std::string url, OnProgress onProgress, std::shared_ptr<std::string> json)
{
    Routine download = CachedFileDownloader::Instance().DownloadOrLoadCached({.fileUrl = url, .isLoadData = true});
    float progress = 0;
    double since = Time::RealNow();
    while (download.Step()) {
        const ProgressValue* part = download.Current().As<ProgressValue>();
        if (part && std::exchange(progress, part->Progress) != progress)
            since = Time::RealNow();
        if (Time::RealNow() - since > patience)
            co_return;
        // The fraction is cut off: a progress of 0.255 is shown as 25%.
        if (part && onProgress)
            onProgress(progress, fmt::format("{} {}%", Translated("Loading web game catalog..."), int(progress * 100)));
        co_yield download.Current();
    }
    if (const HttpClientResponse* response = download.Current().As<HttpClientResponse>())
        *json = response->Text();
}

/// Returns false if the text has neither a portal nor games, because it is then some other page.
bool WebGameCatalogRuntimeLoader::Read(const std::string& json, Loaded& loaded)
{
    const Result<std::optional<WebGameCatalogRemoteConfig>> list = FromJson<WebGameCatalogRemoteConfig>(json);
    if (!list)
        DebugLog::LogWarning("WebGameCatalogRuntimeLoader could not parse catalog json: {}", list.Message());
    if (!list || !*list || (!(*list)->portal && (*list)->games.empty()))
        return false;
    // `loaded` is changed only from here on, so after a failed Read the caller can pass the same
    // object to ReadCopy.
    loaded.version = (*list)->version;
    loaded.json = json;
    loaded.catalog = WebGameCatalog::Create((*list)->portal, (*list)->games, "RuntimeWebGameCatalog");
    return true;
}

// Needs `loaded.url`, from which the path is derived. A missing file counts as empty text and not
// as a read error, and Read then returns false.
bool WebGameCatalogRuntimeLoader::ReadCopy(Loaded& loaded)
{
    const std::string path = GetCacheFilePath(loaded.url);
    const Result<std::string> json = FileExists(path) ? ReadTextFile(path) : std::string();
    if (!json)
        DebugLog::LogWarning("WebGameCatalogRuntimeLoader could not read catalog cache file: {}", json.Message());
    return json && Read(*json, loaded);
}

// The delivered list has no version of its own, so the highest web version in it is used, but at
// least 1: a portal with 3 and games with 5 and 2 give 5. The catalog is `fallback` itself, while
// the JSON is made from normalized copies of the valid entries.
WebGameCatalogRuntimeLoader::Loaded WebGameCatalogRuntimeLoader::FromFallback(const CatalogRef& fallback)
{
    if (!fallback)
        return {};
    WebGameCatalogRemoteConfig list{.version = 1, .portal = Clone(fallback->PortalEntry())};
    if (list.portal)
        list.version = std::max(list.version, list.portal->webVersion);
    for (const WebGameEntryRef& entry : fallback->Entries()) {
        if (entry)
            list.version = std::max(list.version, entry->webVersion);
        if (WebGameEntryRef clone = Clone(entry))
            list.games.push_back(clone);
    }
    return {.catalog = fallback, .version = list.version, .json = ToJson(list)};
}

std::string WebGameCatalogRuntimeLoader::GetPortalUrl()
{
    Loaded copy{.url = GetCatalogUrl()};
    // The copy on disk is read only if no list is loaded yet. It isn't put into `shared`, so a
    // later EnsureCatalogLoaded still does its full work.
    const CatalogRef catalog = shared.catalog || !ReadCopy(copy) ? shared.catalog : copy.catalog;
    if (catalog && catalog->HasPortal())
        return catalog->PortalEntry()->url;
    const std::optional<Uri> list = Uri::Parse(copy.url);
    // Drops the file name: an address that ends in "games/list.json" becomes one that ends in
    // "games/".
    const std::optional<Uri> folder = list ? list->Resolve("./") : std::nullopt;
    return folder ? folder->Text() : "";
}

} // namespace rvx
