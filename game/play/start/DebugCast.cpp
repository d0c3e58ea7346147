// For testers: changes the singers without going through the menus.
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/levels/ComingPlay.h"
#include "game/play/GameController.h"
#include "game/stage/MapData.h"

namespace rvx {

// Flips the setting in ComingPlay and also swaps the singers on the present stage, so the change
// shows without a reload.
void GameController::DebugSwapCharacter()
{
    ComingPlay::ins->isSwapCharacter = !ComingPlay::ins->isSwapCharacter;
    mapData->SwapCharacter();
}

void GameController::DebugChangeCharacter()
{
    // Static, so that both values outlast the reload at the end.
    static bool isDebugCharacterRandomized = false;
    static int debugRandomCharacterIndex = 0;
    // Alternates between two actions: exchange returns the old value, so the first call picks
    // random singers, the second clears the choice, and the third picks again with a higher index.
    if (std::exchange(isDebugCharacterRandomized, !isDebugCharacterRandomized)) {
        ApplicationStorageFactory::Instance().PlayerSettingStorage.ClearInUseCharacters();
    } else {
        DebugLog::Log("Random character index {}", debugRandomCharacterIndex++);
        SelectedCharacterResource& selected = SelectedCharacterResource::Instance();
        selected.RandomBoyfriendSelect(debugRandomCharacterIndex);
        selected.RandomGirlfriendSelect(debugRandomCharacterIndex);
        selected.RandomOPSelect(debugRandomCharacterIndex);
    }
    ReloadScene();
}

} // namespace rvx
