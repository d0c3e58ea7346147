#include "game/menus/profile/ShownName.h"

#include "game/levels/LevelController.h"

namespace rvx {

std::string ShownSongName(const std::string& songId)
{
    const SongRef song = LevelController::ins ? LevelController::ins->GetSong(songId) : nullptr;
    return song ? song->songName : UnknownName;
}

} // namespace rvx
