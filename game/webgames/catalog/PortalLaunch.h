/// How the menus open the page on which the player picks a web game.
#pragma once

#include "game/content/Html5GameData.h"
#include "game/webgames/catalog/WebGameCatalog.h"

namespace rvx {

/// Without an address when there is no portal. Testers may have set another one.
std::shared_ptr<Html5GameData> MakePortalLaunch(const WebGameEntryRef& portal);

} // namespace rvx
