#include "game/ui/layout/CanvasScaleMatchModifier.h"

#include "engine/object/Describe.h"
#include "engine/view/Screen.h"

namespace rvx {

using namespace engine;

DESCRIBE(CanvasScaleMatchModifier) { FIELDS(ReferenceResolution, followsScreen) }

void CanvasScaleMatchModifier::OnCreated()
{
    canvasScaler = Get<CanvasScaler>();
    UpdateScaleFactor();
}

void CanvasScaleMatchModifier::OnFrame()
{
    if (followsScreen)
        UpdateScaleFactor();
}

void CanvasScaleMatchModifier::UpdateScaleFactor()
{
    const Vec2 screen = Screen::Size();
    if (screen == lastScreen)
        return;
    lastScreen = screen;
    const bool isTurned = followsScreen && screen.x > screen.y;
    const Vec2 reference = isTurned ? Vec2{ReferenceResolution.y, ReferenceResolution.x} : ReferenceResolution;
    if (followsScreen)
        canvasScaler->referenceResolution = reference;
    canvasScaler->match = screen.y * reference.x / screen.x < reference.y ? 1 : 0;
    Canvas::LayoutNow();
}

} // namespace rvx
