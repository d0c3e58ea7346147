#include "game/webgames/catalog/PortalLaunch.h"

#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"

namespace rvx {

std::shared_ptr<Html5GameData> MakePortalLaunch(const WebGameEntryRef& portal)
{
    auto launch = std::make_shared<Html5GameData>();
    launch->useWebShell = true;
    if (portal && portal->IsValid()) {
        launch->gameId = portal->gameId;
        launch->fileUrl = portal->url;
        launch->loadUrlDirectly = portal->loadUrlDirectly;
    } else {
        launch->fileUrl = WebGameCatalogRuntimeLoader::GetPortalUrl();
    }
    if (const std::string custom = SettingController::CustomGamePortUrl;
        PlayerDataPrefs::isDebugMode && !custom.empty())
        launch->fileUrl = custom;
    return launch;
}

} // namespace rvx
