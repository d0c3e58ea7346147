#include "game/menus/settings/NewProgress.h"

#include "game/content/characters/SelectedCharacterResource.h"
#include "game/levels/LevelController.h"
#include "game/levels/StoryWeeks.h"

namespace rvx {

void BeginWithStoredProgress()
{
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
    LevelController& levels = *LevelController::ins;
    levels.UnlockFirstWeek();
    OpenWhatFollowsFinishedWeeks(levels);
    OpenSongsOfFinishedWeeks(levels);
}

} // namespace rvx
