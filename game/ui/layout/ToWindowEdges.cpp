/*
 * Works out on each late frame how far the view reaches beyond the canvas, in units of the parent,
 * and moves the element's offsets by the change since the last call. `beside` holds what is
 * already applied, so offsets that other code sets in between are kept.
 */
#include "game/ui/layout/ToWindowEdges.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(ToWindowEdges)
{
    NEEDS_RECT()
    FIELDS(most)
}

/// Returns the pixels in a unit of the layer, which may be drawn larger than its canvas.
static float PixelsAUnit(const Canvas& canvas, const Object& layer)
{
    return canvas.ScaleFactor() * layer.transform.WorldScale().x / canvas.GetTransform().WorldScale().x;
}

void ToWindowEdges::Arrange()
{
    const Ref<Canvas> canvas = Canvas::Of(GetObject());
    const Vec2 seen = canvas ? Camera::ShownBeside() / PixelsAUnit(*canvas, *GetObject().Parent()) : Vec2();
    const Vec2 now{std::min(seen.x, most), std::min(seen.y, most)};
    const Vec2 wider = now - std::exchange(beside, now);
    if (wider == Vec2())
        return;
    RectShape shape = *GetTransform().Shape();
    // Anchor 0 gives -wider, 0.5 gives 0 and 1 gives +wider, so an element stretched from 0 to 1
    // grows on both sides.
    const auto moved = [wider](Vec2 anchor) {
        return Vec2{(2 * anchor.x - 1) * wider.x, (2 * anchor.y - 1) * wider.y};
    };
    shape.SetOffsets(shape.OffsetMin() + moved(shape.anchorMin), shape.OffsetMax() + moved(shape.anchorMax));
    GetTransform().SetShape(shape);
}

} // namespace rvx
