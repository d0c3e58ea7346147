/// Makes sure that no singer stands on a stage twice, whomever the player chooses.
#pragma once

#include "game/stage/CastPlace.h"

namespace rvx {

/// Must be called before `newcomer` takes a place. If the stage already has this singer in another place, the singer
/// who leaves moves there. Returns false if the player has chosen the newcomer for that other place, too. The newcomer
/// must then not be used.
bool MakeRoom(MapData& stage, const Character& newcomer, const CastPlace& place);

} // namespace rvx
