/// The web games that there are, and the portal from which the player picks one. One list was delivered with the
/// program; a newer one may come from a server (WebGameCatalogRuntimeLoader.h). Entries are shared: whoever holds one
/// sees its changes.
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

    // Of equal games the first one; none when there is none. The portal is no game.
    WebGameEntryRef FindByGameId(std::string_view gameId) const;
    WebGameEntryRef FindByUrl(std::string_view url) const;

private:
    void NormalizeEntries();
    void SeparateCacheKeys();

    WebGameEntryRef portalEntry;
    std::vector<WebGameEntryRef> entries;
};

/// The list as servers publish it, and portals get it.
struct WebGameCatalogRemoteConfig {
    void Describe(engine::Describer&);

    int64_t version = 0;
    WebGameEntryRef portal;
    std::vector<WebGameEntryRef> games;
};

} // namespace rvx
