/// Opens the web game of a link that the running program receives: in menus at once, during a play after the song.
/// HomeController handles links that arrive before the home screen is ready. Web games handle links themselves.
#pragma once

#include "game/core/AppLinkService.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"

namespace rvx {

class AppLinkFollower : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<WebGameCatalog> webGameCatalog; ///< the catalog that comes with the program

    void OnCreated() override;
    void OnSceneLoaded(std::string_view) override { Follow(); }

    /// Makes the web game of the link the next one to play. If there is none, tells the player and returns false.
    static bool TakeGameOf(const AppLinkPayload& link, const WebGameCatalogRuntimeLoader::CatalogRef& catalog);

private:
    void Follow();
    engine::Routine FollowRoutine();

    WebGameCatalogRuntimeLoader catalogLoader;
    bool isFollowing = false;
};

} // namespace rvx
