/*
 * Recomputes the camera's size and place from the window's aspect ratio each frame, so a resized
 * window is followed at once.
 */
#include "game/menus/home/CameraFit.h"

#include "engine/object/Describe.h"
#include "game/ui/layout/BannerArea.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CameraFit) { FIELDS(height, narrowest, broadest, sink, aside, rise) }

void CameraFit::Fit()
{
    Ref<Camera> camera = Get<Camera>();
    const float width = std::clamp(height * camera->Aspect(), narrowest, broadest);
    // size is half the visible height. With the default fields and aspect 0.5, width 5 is raised
    // to 5.625, giving size 5.625.
    camera->size = width / camera->Aspect() / 2;
    const bool lies = camera->Aspect() > 1;
    const float x = lies ? aside * width / 2 : 0;
    const float covered = lies ? BannerArea::heightDevideWidth * width : 0;
    const float y = -sink * std::max(0.0f, height - 2 * camera->size) - rise * covered;
    GetTransform().SetLocalPosition({x, y, GetTransform().LocalPosition().z});
}

} // namespace rvx
