/*
 * Opens the web game that an app link asks for, once the menu is ready. An arriving link calls
 * Follow, which starts at most one routine at a time. The routine waits for the catalog and for a
 * running advertisement, then takes the link, stores its game for the next scene and loads that
 * scene. A link that can't be followed yet isn't consumed.
 */
#include "game/menus/home/AppLinkFollower.h"

#include "engine/app/RemoteValues.h"
#include "engine/object/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/ads/AdOnScreen.h"
#include "game/data/DebugLog.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/home/HomeController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/webgames/entries/WebGameDeepLinkResolver.h"

namespace rvx {

using namespace engine;

DESCRIBE(AppLinkFollower) { FIELDS(webGameCatalog) }

// The home screen counts only after its startup has finished. A scene without a HomeController
// counts as a menu, unless it is a play scene or the web game scene.
static bool IsMenuOpen()
{
    const std::string& scene = World::Get().ActiveScene();
    const Ref<HomeController> home = FindFirst<HomeController>();
    return !SceneNames::IsPlay(scene) && scene != SceneNames::SCENE_GAME_WEB_SHELL && (!home || home->startupFinished);
}

void AppLinkFollower::OnCreated()
{
    AppLinkService::AppLinkReceived.Add(this, [this](const AppLinkPayload&) { Follow(); });
}

void AppLinkFollower::Follow()
{
    // The exchange must stay last. If it ran before the other tests failed, isFollowing would
    // remain true with no routine to reset it.
    if (AppLinkService::HasPendingPayload() && IsMenuOpen() && !std::exchange(isFollowing, true))
        Start(this, FollowRoutine());
}

Routine AppLinkFollower::FollowRoutine()
{
    co_await catalogLoader.EnsureCatalogLoaded(webGameCatalog, !RemoteValues::Get().IsServerSilent());
    co_await Until([] { return !IsAdOnScreen(); }); // otherwise, the reward of the advertisement would be lost
    // Reset before the exits below, so that Follow works again whichever of them is taken.
    isFollowing = false;
    if (!IsMenuOpen())
        co_return; // a song was started meanwhile
    // Taken only after the waits and the menu check. If a song was started meanwhile, the link
    // stays pending for a later call of Follow.
    const std::optional<AppLinkPayload> link = AppLinkService::TryConsumePendingPayload();
    if (!link || !TakeGameOf(*link, catalogLoader.Catalog()))
        co_return;
    DebugLog::Log("Opening the web game of the link {}", link->Url);
    CommonPopup::ins()->Hide(); // nobody could answer a question of the menu in the next scene
    LoadScene(SceneNames::SCENE_GAME_WEB_SHELL);
}

// Sets the mode and the game data before the caller loads the scene. If no game is found, it tells
// the player and changes neither. The catalog may be null, and then there is no portal entry
// either.
bool AppLinkFollower::TakeGameOf(const AppLinkPayload& link, const WebGameCatalogRuntimeLoader::CatalogRef& catalog)
{
    const auto game =
        WebGameDeepLinkResolver::TryResolveLaunch(link, catalog, catalog ? catalog->PortalEntry() : nullptr);
    if (!game) {
        DebugLog::LogWarning("There is no web game for the link {}", link.Url);
        WebGameDeepLinkResolver::TellMissing(link);
        return false;
    }
    SongCatalog::ins->SetGameMode(GameMode::FreePlayHtml5);
    ComingPlay::ins->html5GameData = game;
    return true;
}

} // namespace rvx
