/*
 * Fits a window into the part of its parent that the banner leaves free. The room is measured on
 * enabling and in each late frame, so it follows changes of the banner and the parent.
 */
#include "game/ui/layout/LeastSize.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "game/ui/layout/BannerArea.h"
#include "game/ui/layout/ScreenHalves.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(LeastSize)
{
    NEEDS_RECT()
    FIELDS(size)
}

/// In units of the parent, whose lower edge may lie above the banner already.
static float HeightUnderBanner(Object& parent)
{
    const Ref<Canvas> canvas = Canvas::Of(parent);
    // Checked first, because HeightOn returns its margin even without a banner.
    if (!canvas || BannerArea::heightDevideWidth <= 0)
        return 0;
    Transform& whole = canvas->GetTransform();
    // Goes through world coordinates, because the parent's units may differ from those of the
    // canvas.
    const Vec3 edge = whole.PointToWorld({0, whole.LocalRect().y + BannerArea::HeightOn(parent), 0});
    // At equal scales, a banner of 100 covers 70 of a parent that starts 30 above the canvas's
    // lower edge, and 0 of one that starts at 120.
    return std::max(0.0f, parent.transform.PointToLocal(edge).y - parent.transform.LocalRect().y);
}

void LeastSize::Arrange()
{
    Object& parent = *GetObject().Parent();
    Rect room = parent.transform.LocalRect();
    const float covered = HeightUnderBanner(parent);
    room.y += covered;
    room.height -= covered;
    if (std::exchange(arranged, room.Size()) != room.Size())
        FitInto(room, GetObject(), size);
}

} // namespace rvx
