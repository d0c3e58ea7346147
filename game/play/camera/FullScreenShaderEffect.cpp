/*
 * Puts a material into the effect slot of the camera on the same object; a later SetMaterial
 * replaces it, and without a camera only the field changes.
 */
#include "game/play/camera/FullScreenShaderEffect.h"

#include "engine/object/Describe.h"
#include "engine/view/Camera.h"

namespace rvx {

using namespace engine;

DESCRIBE(FullScreenShaderEffect) { FIELDS(material) }

void FullScreenShaderEffect::SetMaterial(std::shared_ptr<Material> newMaterial)
{
    material = std::move(newMaterial);
    Show(material);
}

void FullScreenShaderEffect::Show(std::shared_ptr<Material> shown)
{
    if (const Ref<Camera> camera = Get<Camera>())
        camera->effect = std::move(shown);
}

} // namespace rvx
