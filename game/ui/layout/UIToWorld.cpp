/*
 * Projects the element's screen point through the target camera and puts the world object there,
 * whenever the size watch on the element calls back.
 */
#include "game/ui/layout/UIToWorld.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/SizeWatch.h"

namespace rvx {

using namespace engine;

DESCRIBE(UIToWorld) { FIELDS(uiElement, targetCamera, worldObject) }

void UIToWorld::OnStarted()
{
    if (uiElement)
        SizeWatch::Of(*uiElement).Add(this, [this] { UpdatePosition(); });
}

void UIToWorld::UpdatePosition()
{
    if (!uiElement || !targetCamera || !worldObject)
        return;
    const Vec2 pixel = Canvas::ScreenPoint(*uiElement);
    const Vec2 place = targetCamera->ScreenToWorld({pixel.x, pixel.y, 0}).XY();
    // Only x and y follow the element; the object keeps its own depth.
    worldObject->transform.SetPosition({place.x, place.y, worldObject->transform.Position().z});
}

} // namespace rvx
