#include "game/play/stage/MoveToLane.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"

namespace rvx {

using namespace engine;

DESCRIBE(MoveToLane)
{
    OPEN_CLASS()
    FIELDS(timeMove, ease, isMoved)
    OPEN(MoveToTarget, MoveToLaneX)
}

void MoveToLane::MoveToTarget(Ref<Object> target)
{
    if (!target)
        return;
    const Vec3 from = GetTransform().Position(), to = target->transform.Position();
    const Vec3 end{isMoved.x > 0 ? to.x : from.x, isMoved.y > 0 ? to.y : from.y, isMoved.z > 0 ? to.z : from.z};
    MoveWorld(this, end, timeMove).Ease(ease);
}

void MoveToLane::MoveToLaneX(int lane)
{
    if (!GameStatic::ins || !GameStatic::ins->gameController)
        return;
    const std::vector<Ref<Object>>& lanes = GameStatic::ins->gameController->defaulBoxPos;
    if (lane >= 0 && size_t(lane) < lanes.size())
        MoveToTarget(lanes[size_t(lane)]);
}

} // namespace rvx
