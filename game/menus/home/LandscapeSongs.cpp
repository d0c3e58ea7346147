/*
 * Sets the landscape mode before activating the song list, so the list starts with that mode.
 */
#include "game/menus/home/LandscapeSongs.h"

#include "engine/object/Describe.h"
#include "game/levels/SongCatalog.h"

namespace rvx {

DESCRIBE(LandscapeSongs) { FIELDS(songs) }

void LandscapeSongs::OnEnabled()
{
    SongCatalog::ins->SetGameMode(GameMode::FreePlayLandscape);
    songs->SetActive(true);
}

} // namespace rvx
