/*
 * Opens the leaderboard scene for one game mode, passing the mode and color through static fields
 * of LeaderboardController, which need no instance of the board.
 */
#include "game/menus/rankings/LeaderboardButtonController.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/core/AnalyticsHub.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/SceneController.h"
#include "game/menus/rankings/LeaderboardController.h"

namespace rvx {

using namespace engine;

DESCRIBE(LeaderboardButtonController)
{
    FIELDS(leaderboardBackgroundColor, gameMode)
    CALLABLE(OnClicked)
}

void LeaderboardButtonController::OnStarted()
{
    const bool hasBoards = !RemoteConfig::GetRemoteConfigsValueAsString("MODEBOARDURL", "").empty();
    // Both conditions must hold; otherwise the button deactivates its own object.
    GetObject().SetActive(GameConfig::IS_CALL_API_REQUEST > 0 && hasBoards);
}

void LeaderboardButtonController::OnClicked()
{
    // Set before the scene is loaded, because the board picks its source by gameMode and could
    // otherwise ask for the mode that was opened last.
    LeaderboardController::backgroundColor = leaderboardBackgroundColor;
    LeaderboardController::gameMode = gameMode;
    if (Ref<SceneController> screen = FindFirst<SceneController>())
        screen->LoadScene(std::string(SceneController::SCENE_LEADERBOARD));
    AnalyticsHub::Instance().NavigationMenuEvents->OnClick("Leaderboard_" + std::string(NameOf(gameMode)));
}

} // namespace rvx
