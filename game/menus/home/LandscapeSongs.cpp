#include "game/menus/home/LandscapeSongs.h"

#include "engine/object/Describe.h"
#include "game/levels/LevelController.h"

namespace rvx {

DESCRIBE(LandscapeSongs) { FIELDS(songs) }

void LandscapeSongs::OnEnabled()
{
    LevelController::ins->SetGameMode(GameMode::FreePlayLandscape);
    songs->SetActive(true);
}

} // namespace rvx
