/*
 * Multiplies an object's scale once, so that the distance from x = 0 to its left end matches what
 * the main camera shows on that side.
 */
#include "game/ui/layout/FitLeftPointToScreen.h"

#include "engine/object/Describe.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/data/LevelState.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(FitLeftPointToScreen) { FIELDS(leftPoint, padding) }

/// Returns width / height of the screen, or height / width in game modes for wide screens.
static float Aspect()
{
    const bool isWide = ILevelState::current && ILevelState::current->IsPCMode();
    const float width = float(Screen::Width()), height = float(Screen::Height());
    return isWide ? height / width : width / height;
}

void FitLeftPointToScreen::OnStarted()
{
    const Ref<Camera> camera = Camera::Main();
    // Without a mark the reach is 0 and the scale stays, which also avoids a division by zero.
    const float reach = leftPoint ? padding + std::abs(leftPoint->transform.Position().x) : 0;
    // A camera size of 5, an aspect of 0.5 and a reach of 2 give the factor 1.25.
    if (camera && reach > 0)
        GetTransform().SetLocalScale(GetTransform().LocalScale() * (camera->size * Aspect() / reach));
}

} // namespace rvx
