#include "game/menus/settings/NewProgress.h"

#include "game/content/characters/SelectedCharacterResource.h"
#include "game/levels/LevelController.h"
#include "game/levels/StoryWeeks.h"
#include "game/progress/BoostEffectState.h"
#include "game/stage/PlayUnderWay.h"

namespace rvx {

void BeginWithStoredProgress()
{
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
    if (!IsPlayUnderWay())
        BoostEffectState::ResetBoosts(); // the player may not have those that were chosen
    LevelController& levels = *LevelController::ins;
    levels.UnlockFirstWeek();
    OpenWhatFollowsFinishedWeeks(levels);
    OpenSongsOfFinishedWeeks(levels);
}

} // namespace rvx
