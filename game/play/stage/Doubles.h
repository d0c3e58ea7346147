/// Nobody stands on a stage twice, whomever the player chooses.
#pragma once

#include "game/stage/CastPlace.h"

namespace rvx {

/// For somebody who comes to a place, and may stand in another one already: there, whoever leaves takes over. False
/// when the player has chosen the newcomer for that one, too: then the place stays as it is.
bool MakeRoom(MapData& stage, const Character& newcomer, const CastPlace& place);

} // namespace rvx
