/*
 * Keeps one list of portal addresses and versions under a single key. Both methods read the whole
 * list anew and search it with FindPortal; the setter then writes it back, so nothing is held in
 * memory between calls.
 */
#include "game/webgames/catalog/WebPortalCatalogVersionStore.h"

#include "engine/object/Describe.h"
#include "game/webgames/StoredList.h"
#include "game/webgames/entries/WebGameEntry.h"

#include <algorithm>

namespace rvx {

using namespace engine;

namespace {

constexpr std::string_view Key = "web_portal_catalog_versions_v1";

struct WebPortalCatalogVersionCollection {
    void Describe(Describer&);
    std::vector<WebPortalCatalogVersionEntry> entries;
};

// Compares normalized addresses without regard to case, so a slash at the end doesn't make a
// second portal.
auto FindPortal(WebPortalCatalogVersionCollection& stored, const std::string& url)
{
    return std::ranges::find_if(stored.entries,
                                [&](const auto& entry) { return WebGameEntry::IsSameUrl(entry.url, url); });
}

} // namespace

DESCRIBE(WebPortalCatalogVersionEntry) { FIELDS(url, catalogVersion) }
DESCRIBE(WebPortalCatalogVersionCollection) { FIELDS(entries) }

int64_t WebPortalCatalogVersionStore::GetCatalogVersion(const std::string& portalUrl)
{
    auto stored = ReadStored<WebPortalCatalogVersionCollection>(Key);
    const auto found = FindPortal(stored, portalUrl);
    // The comparison with end() must come before `found` is used.
    return portalUrl.empty() || found == stored.entries.end() ? 0 : found->catalogVersion;
}

void WebPortalCatalogVersionStore::SetCatalogVersion(const std::string& portalUrl, int64_t version)
{
    if (portalUrl.empty())
        return;
    auto stored = ReadStored<WebPortalCatalogVersionCollection>(Key);
    // Changing the existing entry keeps the list at one entry per portal.
    if (const auto found = FindPortal(stored, portalUrl); found != stored.entries.end())
        found->catalogVersion = version;
    else
        stored.entries.push_back({WebGameEntry::NormalizeUrl(portalUrl), version});
    WriteStored(Key, stored);
}

} // namespace rvx
