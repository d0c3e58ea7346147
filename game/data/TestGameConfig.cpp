/*
 * Lists the fields of TestGameConfig for the engine's Describer.
 */
#include "game/data/TestGameConfig.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(TestGameConfig) { FIELDS(timeOffsetEventSkip, skipEventList) }

} // namespace rvx
