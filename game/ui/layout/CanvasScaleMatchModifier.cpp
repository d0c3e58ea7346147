/*
 * Finds out which side of the screen is tighter compared with the reference resolution, and scales
 * the canvas by that side. This happens at creation and, if one of the two flags is set, again
 * whenever a size has changed.
 */
#include "game/ui/layout/CanvasScaleMatchModifier.h"

#include "engine/object/Describe.h"
#include "engine/view/Screen.h"

namespace rvx {

using namespace engine;

DESCRIBE(CanvasScaleMatchModifier) { FIELDS(ReferenceResolution, followsScreen, followsWindow) }

void CanvasScaleMatchModifier::OnCreated()
{
    canvasScaler = Get<CanvasScaler>();
    UpdateScaleFactor();
}

void CanvasScaleMatchModifier::OnFrame()
{
    if (followsScreen || followsWindow)
        UpdateScaleFactor();
}

void CanvasScaleMatchModifier::UpdateScaleFactor()
{
    const Vec2 screen = Screen::Size(), shape = followsWindow ? Screen::WindowSize() : screen;
    if (screen == lastScreen && shape == lastWindow)
        return;
    lastScreen = screen;
    lastWindow = shape;
    const bool isTurned = (followsScreen || followsWindow) && shape.x > shape.y;
    const Vec2 reference = isTurned ? Vec2{ReferenceResolution.y, ReferenceResolution.x} : ReferenceResolution;
    // With a reference of 640 x 1138, a shape of 1000 x 1500 has only 960 units of height at full
    // width, so the height decides.
    const bool isByHeight = shape.y * reference.x / shape.x < reference.y;
    if (followsScreen)
        canvasScaler->referenceResolution = reference;
    // Makes the scale on the screen equal to that on the window. If a window 1280 wide shows 640
    // units, a screen 1000 wide gets 500, and both have scale 2.
    if (followsWindow)
        canvasScaler->referenceResolution = screen * (isByHeight ? reference.y / shape.y : reference.x / shape.x);
    canvasScaler->match = isByHeight ? 1 : 0;
    Canvas::LayoutNow();
}

} // namespace rvx
