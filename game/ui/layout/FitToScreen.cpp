#include "game/ui/layout/FitToScreen.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/ui/layout/BannerArea.h"
#include "game/ui/layout/ScreenHalves.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(FitToScreen)
{
    NEEDS_RECT()
    FIELDS(size, sizeWide, isAsWideAsWindow)
}

/// Returns how much of the parent's height the banner covers, in the parent's units. That is 0 if the parent already
/// ends above the banner.
static float HeightUnderBanner(Object& parent)
{
    const Ref<Canvas> canvas = Canvas::Of(parent);
    if (!canvas || BannerArea::heightDevideWidth <= 0)
        return 0;
    Transform& whole = canvas->GetTransform();
    const Vec3 edge = whole.PointToWorld({0, whole.LocalRect().y + BannerArea::HeightOn(parent), 0});
    return std::max(0.0f, parent.transform.PointToLocal(edge).y - parent.transform.LocalRect().y);
}

/// Returns the largest scale for a dialog. A play is an upright strip of a wide window, so the dialog over it may be
/// larger if the window is wider.
static float Largest()
{
    const Rect& area = Screen::Area();
    return area.width > 0 ? std::min(1.4f, 1 + 2 * area.x / area.width) : 1;
}

Rect FitToScreen::Room()
{
    Object& parent = *GetObject().Parent();
    Rect room = parent.transform.LocalRect();
    const float covered = HeightUnderBanner(parent);
    room.y += covered;
    room.height -= covered;
    if (const Ref<Canvas> canvas = isAsWideAsWindow ? Canvas::Of(parent) : Ref<Canvas>()) {
        const float beside = Camera::ShownBeside().x / canvas->ScaleFactor();
        room.x -= beside;
        room.width += 2 * beside;
    }
    return room;
}

void FitToScreen::Arrange()
{
    const Rect room = Room();
    const float most = Largest();
    if (arranged == room && largest == most)
        return;
    arranged = room;
    largest = most;
    const bool isWide = room.width > room.height && sizeWide != Vec2();
    FitInto(room, GetObject(), isWide ? sizeWide : size, most);
}

} // namespace rvx
