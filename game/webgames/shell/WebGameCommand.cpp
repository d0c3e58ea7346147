// The command `webgame ADDRESS` of drive scripts: opens a page in the web shell, by its address or by its path in
// content/streaming.
#include "engine/app/Drive.h"
#include "engine/scene/Scenes.h"
#include "game/content/Html5GameData.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/ui/SceneNames.h"

namespace rvx {

using namespace engine;

static Outcome OpenWebGame(const Drive::Words& words)
{
    if (words.size() != 1)
        return Error{"expected an address"};
    auto game = std::make_shared<Html5GameData>();
    game->fileUrl = words[0];
    game->loadUrlDirectly = words[0].find(':') != std::string::npos;
    game->isStreamming = !game->loadUrlDirectly;
    if (game->loadUrlDirectly)
        SettingController::CustomGamePortUrl = words[0]; // used instead of the portal's address
    ComingPlay::ins->html5GameData = game;
    LoadScene(SceneNames::SCENE_GAME_WEB_SHELL);
    return Done{};
}

static const bool hasDriveCommand = Drive::AddCommand("webgame", OpenWebGame);

} // namespace rvx
