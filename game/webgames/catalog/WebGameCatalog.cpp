#include "game/webgames/catalog/WebGameCatalog.h"

#include "engine/object/Describe.h"
#include "game/webgames/packages/WebGameCacheRegistry.h"

#include <algorithm>
#include <map>

namespace rvx {

using namespace engine;

DESCRIBE(WebGameCatalog)
{
    BASES(Asset)
    FIELDS(portalEntry, entries)
}

DESCRIBE(WebGameCatalogRemoteConfig) { FIELDS(version, portal, games) }

AssetRef<WebGameCatalog> WebGameCatalog::Create(WebGameEntryRef portalEntry, std::vector<WebGameEntryRef> entries,
                                                std::string name)
{
    auto catalog = std::make_shared<WebGameCatalog>();
    catalog->name = std::move(name);
    catalog->portalEntry = std::move(portalEntry);
    catalog->SetEntries(std::move(entries));
    return catalog;
}

void WebGameCatalog::SetEntries(std::vector<WebGameEntryRef> games)
{
    entries = std::move(games);
    NormalizeEntries();
}

void WebGameCatalog::NormalizeEntries()
{
    auto normalize = [](const WebGameEntryRef& entry) {
        if (!entry || !entry->IsValid())
            return;
        entry->preferredOrientation = WebGameEntry::NormalizeOrientation(entry->preferredOrientation);
        entry->GetCacheKey();
    };
    normalize(portalEntry);
    std::ranges::for_each(entries, normalize);
    SeparateCacheKeys();
}

/// Gives each game a cache key of its own, because games with the same key would open each other's files and saves. The
/// key stays with the game that has used it before, otherwise with the first game that has it.
void WebGameCatalog::SeparateCacheKeys()
{
    std::vector<WebGameEntryRef> games = entries;
    games.insert(games.begin(), portalEntry);
    std::erase_if(games, [](const WebGameEntryRef& entry) { return !entry || !entry->IsValid(); });
    const WebGameCacheRegistry known;
    std::map<std::string, std::string> owners; // the game that keeps each key
    for (const WebGameEntryRef& game : games) {
        std::string& owner = owners[game->cacheKey];
        if (owner.empty() || known.GameOf(game->cacheKey) == game->gameId)
            owner = game->gameId;
    }
    for (const WebGameEntryRef& game : games)
        if (owners[game->cacheKey] != game->gameId)
            game->cacheKey = WebGameEntry::ComputeCacheKey(game->gameId, game->url);
}

template<class F> static WebGameEntryRef Find(const std::vector<WebGameEntryRef>& entries, F isWanted)
{
    const auto found = std::ranges::find_if(entries, [&](const auto& entry) { return entry && isWanted(*entry); });
    if (found == entries.end())
        return nullptr;
    (*found)->GetCacheKey();
    return *found;
}

WebGameEntryRef WebGameCatalog::FindByGameId(std::string_view gameId) const
{
    return Find(entries, [&](const WebGameEntry& entry) { return !gameId.empty() && entry.gameId == gameId; });
}

WebGameEntryRef WebGameCatalog::FindByUrl(std::string_view url) const
{
    return Find(entries, [&](const WebGameEntry& entry) { return WebGameEntry::IsSameUrl(entry.url, url); });
}

} // namespace rvx
