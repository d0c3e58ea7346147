/// The list of web games, and the portal on which players choose one. One list is delivered with the program; a newer
/// one may come from a server (WebGameCatalogRuntimeLoader.h). Entries are shared, so a change to an entry is seen by
/// all who hold it.
#pragma once

#include "engine/object/Asset.h"
#include "game/webgames/entries/WebGameEntry.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

using WebGameEntryRef = std::shared_ptr<WebGameEntry>;

class WebGameCatalog : public engine::Asset {
public:
    void Describe(engine::Describer&);

    static engine::AssetRef<WebGameCatalog> Create(WebGameEntryRef portalEntry, std::vector<WebGameEntryRef> entries,
                                                   std::string name);

    const WebGameEntryRef& PortalEntry() const { return portalEntry; }
    const std::vector<WebGameEntryRef>& Entries() const { return entries; }
    bool HasPortal() const { return portalEntry && portalEntry->IsValid(); }
    void SetEntries(std::vector<WebGameEntryRef> games);

    // These return the first game that matches, or null if none matches. They don't return the portal.
    WebGameEntryRef FindByGameId(std::string_view gameId) const;
    WebGameEntryRef FindByUrl(std::string_view url) const;

private:
    void NormalizeEntries();
    void SeparateCacheKeys();

    WebGameEntryRef portalEntry;
    std::vector<WebGameEntryRef> entries;
};

/// The list in the form in which servers publish it and portals receive it.
struct WebGameCatalogRemoteConfig {
    void Describe(engine::Describer&);

    int64_t version = 0;
    WebGameEntryRef portal;
    std::vector<WebGameEntryRef> games;
};

} // namespace rvx
