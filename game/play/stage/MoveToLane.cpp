/*
 * Starts a tween that takes the object to a position in the world. Both public methods find that
 * position and pass it to GlideTo, which keeps the object's own value on the axes that isMoved
 * leaves out.
 */
#include "game/play/stage/MoveToLane.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/view/Camera.h"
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
    if (target)
        GlideTo(target->transform.Position());
}

void MoveToLane::GlideTo(Vec3 to)
{
    const Vec3 from = GetTransform().Position();
    // With isMoved {1, 0, 0}, a move from (2, 3, 0) to (5, 9, 1) ends at (5, 3, 0).
    const Vec3 end{isMoved.x > 0 ? to.x : from.x, isMoved.y > 0 ? to.y : from.y, isMoved.z > 0 ? to.z : from.z};
    MoveWorld(this, end, timeMove).Ease(ease);
}

void MoveToLane::MoveToLaneX(int lane)
{
    if (!GameStatic::ins || !GameStatic::ins->gameController)
        return;
    const GameController& play = *GameStatic::ins->gameController;
    if (lane < 0 || size_t(lane) >= play.defaulBoxPos.size())
        return;
    const Vec3 place = play.defaulBoxPos[size_t(lane)]->transform.Position();
    // the stage has its own camera, which may be closer than that of the lanes
    const bool isOnStage = GetObject().layer == "Map";
    // The way through screen coordinates leads to where the player sees the lane.
    GlideTo(isOnStage ? play.mapCamera->ScreenToWorld(play.mainCamera->WorldToScreen(place)) : place);
}

} // namespace rvx
