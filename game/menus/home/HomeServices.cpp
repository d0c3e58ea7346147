/*
 * Fills the launch data of the web shell, taking the address from the portal entry or else from
 * the current service.
 */
#include "game/menus/home/HomeServices.h"

#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"

namespace rvx {

IWebGames::Game IWebGames::PortalLaunch(const Game& portal)
{
    auto launch = std::make_shared<Html5GameData>();
    launch->useWebShell = true;
    if (portal) {
        launch->gameId = portal->gameId;
        launch->fileUrl = portal->fileUrl;
        launch->loadUrlDirectly = portal->loadUrlDirectly;
    }
    if (launch->fileUrl.empty() && current)
        launch->fileUrl = current->PortalAddress();
    // Comes last, so that in debug mode a custom address replaces whichever one was found above.
    if (const std::string custom = SettingController::CustomGamePortUrl;
        PlayerDataPrefs::isDebugMode && !custom.empty())
        launch->fileUrl = custom;
    return launch;
}

} // namespace rvx
