/*
 * Adds speed times frame time to the picture's z angle on each frame.
 */
#include "game/ui/loading/Spinner.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(Spinner) { FIELDS(Progress, RotationSpeed) }

void Spinner::OnFrame()
{
    Vec3 angles = Progress->transform.LocalRotation();
    // Keeps the angle within one turn, so 359 plus 2 becomes 1.
    angles.z = std::fmod(angles.z + RotationSpeed * Time::Delta(), 360.0f);
    Progress->transform.SetLocalRotation(angles);
}

} // namespace rvx
