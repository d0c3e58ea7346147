/*
 * Brings the child's rectangle into the view's own coordinates and shifts the scroll offset by the
 * gap between their left or top edges, on the axes that scroll.
 */
#include "game/ui/layout/SnapToChild.h"

#include "engine/object/Object.h"
#include "engine/ui/Canvas.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void SnapToChild(ScrollView& view, const Object& child)
{
    Canvas::LayoutNow(); // new rows have no position yet
    const Transform& frame = view.GetTransform();
    const Rect room = frame.LocalRect();
    const Rect row = Bounds(frame.ToWorld().Inverse() * child.transform.ToWorld(), child.transform.LocalRect());
    const Vec2 hidden = view.Hidden();
    Vec2 offset = view.Offset();
    if (view.horizontal)
        offset.x = std::clamp(offset.x + row.x - room.x, 0.0f, hidden.x);
    // With offset 0, a room top of 300 and a row top of 100 ask for 200; if only 150 is hidden,
    // the offset becomes 150.
    if (view.vertical)
        offset.y = std::clamp(offset.y + room.Top() - row.Top(), 0.0f, hidden.y);
    view.Stop();
    view.SetOffset(offset);
}

} // namespace rvx
