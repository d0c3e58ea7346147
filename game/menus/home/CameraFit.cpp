#include "game/menus/home/CameraFit.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CameraFit) { FIELDS(height, narrowest, broadest, sink) }

void CameraFit::Fit()
{
    Ref<Camera> camera = Get<Camera>();
    const float width = std::clamp(height * camera->Aspect(), narrowest, broadest);
    camera->size = width / camera->Aspect() / 2;
    const Vec3 place = GetTransform().LocalPosition();
    GetTransform().SetLocalPosition({place.x, -sink * std::max(0.0f, height - 2 * camera->size), place.z});
}

} // namespace rvx
