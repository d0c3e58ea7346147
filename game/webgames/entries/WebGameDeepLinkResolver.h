/// Links that open a web game. Such a link has "d" in its query; "g" is the id of the game.
#pragma once

#include "game/content/Html5GameData.h"
#include "game/core/AppLinkService.h"
#include "game/webgames/catalog/WebGameCatalog.h"

#include <memory>
#include <string>

namespace rvx::WebGameDeepLinkResolver {

using CatalogRef = engine::AssetRef<WebGameCatalog>;

/// Returns how the web shell opens the game of the link. Returns null if the link doesn't open a web game, or if there
/// is no game with this id. A link without an id means the running game, or `fallback` if no game is running.
std::shared_ptr<Html5GameData> TryResolveLaunch(const AppLinkPayload& link, const CatalogRef& catalog,
                                                const WebGameEntryRef& fallback, const WebGameEntryRef& running = {});
/// Tells the player that the game of the link isn't available. Does nothing and returns false if a dialog is already
/// open, or if the link doesn't open a web game.
bool TellMissing(const AppLinkPayload& link);
/// Returns the query that is passed to the page: "d" and "g" of the link, and "_wv", which says that the page runs
/// inside the game.
std::string BuildLaunchQuery(const AppLinkPayload& link);

} // namespace rvx::WebGameDeepLinkResolver
