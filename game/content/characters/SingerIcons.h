/// Who will sing a song, for menus: those whom the player has chosen, else the song's own.
#pragma once

#include "game/chart/Song.h"

namespace rvx {

engine::SpriteRef OwnSingerIcon(const Song& song);
engine::SpriteRef OpponentIcon(const Song& song);

} // namespace rvx
