/// Lets the menus open the portal, the page on which players choose a web game.
#pragma once

#include "game/content/Html5GameData.h"
#include "game/webgames/catalog/WebGameCatalog.h"

namespace rvx {

/// Returns what to open. Its address is empty if there is no portal. In debug mode, an address that testers have set
/// replaces it.
std::shared_ptr<Html5GameData> MakePortalLaunch(const WebGameEntryRef& portal);

} // namespace rvx
