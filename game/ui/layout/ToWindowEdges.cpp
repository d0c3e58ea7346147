#include "game/ui/layout/ToWindowEdges.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"

#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(ToWindowEdges) { NEEDS_RECT() }

void ToWindowEdges::Arrange()
{
    const Ref<Canvas> canvas = Canvas::Of(GetObject());
    const float now = canvas ? Camera::ShownBeside() / canvas->ScaleFactor() : 0;
    const float wider = now - std::exchange(beside, now);
    if (wider == 0)
        return;
    RectShape shape = *GetTransform().Shape();
    const auto moved = [wider](Vec2 anchor) { return Vec2{(2 * anchor.x - 1) * wider, 0}; };
    shape.SetOffsets(shape.OffsetMin() + moved(shape.anchorMin), shape.OffsetMax() + moved(shape.anchorMax));
    GetTransform().SetShape(shape);
}

} // namespace rvx
