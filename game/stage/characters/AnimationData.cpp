/*
 * Describes the name and time of a sequence step to the engine.
 */
#include "game/stage/characters/AnimationData.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(AnimationData) { FIELDS(animationName, time) }

} // namespace rvx
