/// Opens the web game of a link that reaches the running game: at once in every menu, and after the song in a play. The
/// home screen takes what comes before it is ready, and web games follow links themselves.
#pragma once

#include "game/core/AppLinkService.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"

namespace rvx {

class AppLinkFollower : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<WebGameCatalog> webGameCatalog; ///< as it was delivered

    void OnCreated() override;
    void OnSceneLoaded(std::string_view) override { Follow(); }

    /// The web game that the link stands for is the next one to play. False when there is none.
    static bool TakeGameOf(const AppLinkPayload& link, const WebGameCatalogRuntimeLoader::CatalogRef& catalog);

private:
    void Follow();
    engine::Routine FollowRoutine();

    WebGameCatalogRuntimeLoader catalogLoader;
    bool isFollowing = false;
};

} // namespace rvx
