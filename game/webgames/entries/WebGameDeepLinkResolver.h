/// Links that open a web game: "d" in their query makes them one, "g" names the game.
#pragma once

#include "game/content/Html5GameData.h"
#include "game/core/AppLinkService.h"
#include "game/webgames/catalog/WebGameCatalog.h"

#include <memory>
#include <string>

namespace rvx::WebGameDeepLinkResolver {

using CatalogRef = engine::AssetRef<WebGameCatalog>;

/// How the web shell opens the link's game; none when it is no such link, or names a game that there isn't. A link
/// without a name means the running game, else the fallback.
std::shared_ptr<Html5GameData> TryResolveLaunch(const AppLinkPayload& link, const CatalogRef& catalog,
                                                const WebGameEntryRef& fallback, const WebGameEntryRef& running = {});
/// Tells the player of a link to a web game that there isn't one. False while another question is open, and for other
/// links.
bool TellMissing(const AppLinkPayload& link);
/// What the page hears of the link: nothing but the two, and that it runs inside the game.
std::string BuildLaunchQuery(const AppLinkPayload& link);

} // namespace rvx::WebGameDeepLinkResolver
