/*
 * Passes updates of the coins and of the player's info on to the registered displays, and finds
 * the pictures of avatars. Both kinds of update go through TellAll, which differs only in the
 * method that it calls on the displays.
 */
#include "game/progress/PlayerInfoController.h"

#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"
#include "game/levels/SongCatalog.h"
#include "game/progress/CustomAvatars.h"

#include <algorithm>

namespace rvx {

DESCRIBE(PlayerInfoController) { CALLABLE(UpdatePlayerCoin, UpdatePlayerInfo) }

void PlayerInfoController::Register(Display display)
{
    // A display that registers twice is still told once.
    if (std::ranges::find(listeners, display) == listeners.end())
        listeners.push_back(display);
}

void PlayerInfoController::Unregister(Display display) { std::erase(listeners, display); }

void PlayerInfoController::TellAll(void (IPlayerInfoDisplay::*update)())
{
    // Displays destroyed without Unregister leave null references, which are dropped here. The
    // check inside the loop is for those that an earlier display's update destroys.
    std::erase_if(listeners, [](const Display& display) { return !display; });
    for (const Display& display : std::vector(listeners)) // an update may destroy displays or change the list
        if (display)
            ((*display).*update)();
}

void PlayerInfoController::UpdatePlayerCoin() { TellAll(&IPlayerInfoDisplay::UpdateCoinInfo); }

void PlayerInfoController::UpdatePlayerInfo() { TellAll(&IPlayerInfoDisplay::UpdateInfo); }

void PlayerInfoController::GetAvatarIcon(const std::string& avatarId, std::function<void(engine::SpriteRef)> onSuccess,
                                         std::function<void()> onFailure)
{
    // A player's own picture is loaded by a routine, so its callbacks may come later. Other icons
    // come from the catalogue, and onSuccess is called before this method returns.
    if (IsCustomAvatar(avatarId))
        engine::Start(this, LoadCustomAvatar(avatarId, std::move(onSuccess), std::move(onFailure)));
    else if (onSuccess && SongCatalog::ins && SongCatalog::ins->songData)
        onSuccess(SongCatalog::ins->songData->GetCharacterIcon(avatarId));
}

bool PlayerInfoController::IsPlayerInfoCloudEnable() { return GameConfig::PLAYER_INFO_CLOUD_ENABLE > 0; }

} // namespace rvx
