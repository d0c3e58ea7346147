/*
 * Describes the practice row as a SongUI without further fields.
 */
#include "game/menus/freeplay/PracticeSongUI.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(PracticeSongUI) { BASES(SongUI) }

} // namespace rvx
