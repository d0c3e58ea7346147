/// Draws the picture of its camera once more through a material, as long as the component is enabled.
/// SetFullScreenEffect adds it to a camera.
#pragma once

#include "engine/graphics/Material.h"
#include "engine/object/Component.h"

namespace rvx {

class FullScreenShaderEffect : public engine::Component {
public:
    void Describe(engine::Describer&);

    void SetMaterial(std::shared_ptr<engine::Material> newMaterial);

    void OnDisabled() override { Show(nullptr); }
    void OnEnabled() override { Show(material); }

private:
    void Show(std::shared_ptr<engine::Material> shown);

    std::shared_ptr<engine::Material> material; ///< null: the picture isn't changed
};

} // namespace rvx
