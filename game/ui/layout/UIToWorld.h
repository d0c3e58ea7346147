/// Moves an object of the world to the position of an interface element, whatever the window's shape.
#pragma once

#include "engine/object/Component.h"
#include "engine/view/Camera.h"

namespace rvx {

class UIToWorld : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> uiElement;
    engine::Ref<engine::Camera> targetCamera; ///< the camera that shows the world
    engine::Ref<engine::Object> worldObject;

    void UpdatePosition();
    void OnStarted() override;
};

} // namespace rvx
