/*
 * Finds a song's title by its id, with UnknownName also standing in while there is no catalog.
 */
#include "game/menus/profile/ShownName.h"

#include "game/levels/SongCatalog.h"

namespace rvx {

std::string ShownSongName(const std::string& songId)
{
    const SongRef song = SongCatalog::ins ? SongCatalog::ins->GetSong(songId) : nullptr;
    return song ? song->songName : UnknownName;
}

} // namespace rvx
