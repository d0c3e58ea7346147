#include "game/menus/home/CameraFit.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CameraFit) { FIELDS(height, narrowest, broadest, sink, aside) }

void CameraFit::Fit()
{
    Ref<Camera> camera = Get<Camera>();
    const float width = std::clamp(height * camera->Aspect(), narrowest, broadest);
    camera->size = width / camera->Aspect() / 2;
    const float x = camera->Aspect() > 1 ? aside * width / 2 : 0;
    const float y = -sink * std::max(0.0f, height - 2 * camera->size);
    GetTransform().SetLocalPosition({x, y, GetTransform().LocalPosition().z});
}

} // namespace rvx
