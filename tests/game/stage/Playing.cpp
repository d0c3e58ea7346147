/*
 * Describes Playing to the engine, with rvx::IRunningPlay as its base.
 */
#include "tests/game/stage/Playing.h"

#include "engine/object/Describe.h"

namespace test {

DESCRIBE(Playing) { BASES(rvx::IRunningPlay) }

} // namespace test
