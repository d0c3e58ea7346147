/*
 * Lists the fields of both types for engine::Describer.
 */
#include "game/data/PlayerPPData.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(PlayerPPData) { FIELDS(songId, pp) }

DESCRIBE(ListPlayerPPData) { FIELDS(listPlayerPP) }

} // namespace rvx
