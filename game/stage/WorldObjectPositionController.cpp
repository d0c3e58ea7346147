/*
 * Pins an object to an edge or corner of the visible stage. Creation stores its position; an
 * update then turns the anchor into a row and a column, asks the camera where the matching screen
 * corner lies in the world, and moves the object there less the offset. An axis that the anchor
 * leaves centred goes back to its stored value.
 */
#include "game/stage/WorldObjectPositionController.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"

namespace rvx {

using namespace engine;

using ScreenAnchor = WorldObjectPositionController::ScreenAnchor;
DESCRIBE_ENUM(ScreenAnchor, TOP_LEFT, TOP_CENTER, TOP_RIGHT, MIDDLE_LEFT, MIDDLE_CENTER, MIDDLE_RIGHT, BOTTOM_LEFT,
              BOTTOM_CENTER, BOTTOM_RIGHT)

DESCRIBE(WorldObjectPositionController)
{
    OPEN_CLASS()
    FIELDS(anchor, offsetPosition)
    RUNTIME(startPosition)
    OPEN(OnUpdatePosition, SetOffsetPosition)
}

void WorldObjectPositionController::OnCreated() { startPosition = GetTransform().Position(); }

void WorldObjectPositionController::OnUpdatePosition()
{
    const Ref<Object> mapCamera = FindObject("MapCamera");
    const Ref<Camera> camera = mapCamera ? mapCamera->Get<Camera>() : Ref<Camera>();
    if (!camera || anchor < ScreenAnchor::TOP_LEFT || anchor > ScreenAnchor::BOTTOM_RIGHT)
        return;
    const int row = int(anchor) / 3, column = int(anchor) % 3; // from the top left
    // Screen y grows upwards, so the top row takes the full height. BOTTOM_RIGHT is 8, which gives
    // row 2 and column 2, thus (width, 0).
    const Vec3 corner = camera->ScreenToWorld({column == 2 ? Screen::Size().x : 0, row == 0 ? Screen::Size().y : 0, 0});
    Vec3 place = startPosition;
    if (column != 1)
        place.x = corner.x - offsetPosition.x;
    if (row != 1)
        place.y = corner.y - offsetPosition.y;
    if (anchor != ScreenAnchor::MIDDLE_CENTER)
        GetTransform().SetPosition(place);
}

} // namespace rvx
