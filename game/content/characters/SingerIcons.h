/// Returns the icons of those who will sing a song, for menus: the characters that the player has chosen, or else the
/// song's own.
#pragma once

#include "game/chart/Song.h"

namespace rvx {

engine::SpriteRef OwnSingerIcon(const Song& song);
engine::SpriteRef OpponentIcon(const Song& song);

} // namespace rvx
