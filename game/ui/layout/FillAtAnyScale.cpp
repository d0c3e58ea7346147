/*
 * Adjusts a layer's size against its own scale, so that it is drawn as large as its parent.
 */
#include "game/ui/layout/FillAtAnyScale.h"

#include "engine/object/Describe.h"

#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(FillAtAnyScale) { NEEDS_RECT() }

void FillAtAnyScale::OnLateFrame()
{
    Transform& layer = GetTransform();
    const float scale = layer.LocalScale().x;
    if (scale <= 0)
        return;
    RectShape shape = *layer.Shape();
    // At scale 2 in a room 800 wide, the delta is 400 - 800 = -400. With stretched anchors, the
    // layer is 400 wide and drawn at 800.
    const Vec2 room = GetObject().Parent()->transform.LocalRect().Size(), smaller = room / scale - room;
    if (std::exchange(shape.sizeDelta, smaller) != smaller)
        layer.SetShape(shape);
}

} // namespace rvx
