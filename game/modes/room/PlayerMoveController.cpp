/*
 * Moves the target by one step in each frame while `canMove` is set, and keeps its world position
 * between two corner objects.
 */
#include "game/modes/room/PlayerMoveController.h"

#include "engine/object/Describe.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(PlayerMoveController) { FIELDS(inputControl, target, moveSpeed, canMove, boundaryTransform1, boundaryTransform2) }

/// Returns the direction of the stick, scaled so that its larger component is 1 or -1.
Vec2 PlayerMoveController::GetMoveDirection() const
{
    const Vec2 push{inputControl->Horizontal(), inputControl->Vertical()};
    const float larger = std::max(std::abs(push.x), std::abs(push.y));
    // A push of (0.3, -0.6) gives (0.5, -1). A stick at rest gives zero instead of a division by
    // zero.
    return larger > 0 ? push / larger : Vec2();
}

void PlayerMoveController::OnFrame()
{
    if (!canMove)
        return;
    const Vec3 least = boundaryTransform1->transform.Position(), most = boundaryTransform2->transform.Position();
    const Vec2 way = GetMoveDirection() * moveSpeed;
    Vec3 place = target->transform.Position();
    // The lower limit is applied last, so it wins if the corners are swapped.
    place.x = std::max(least.x, std::min(place.x + way.x, most.x));
    place.y = std::max(least.y, std::min(place.y + way.y, most.y));
    target->transform.SetPosition(place);
}

} // namespace rvx
