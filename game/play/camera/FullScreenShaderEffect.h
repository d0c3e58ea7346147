/// Redraws what its camera drew through a material, for as long as it is there. SetFullScreenEffect attaches it.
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

    std::shared_ptr<engine::Material> material; ///< none: the picture stays as it is
};

} // namespace rvx
