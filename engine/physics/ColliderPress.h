/// Lets fingers press boxes in the scene: the components beside a collider get the same IPointerDown and IPointerUp as
/// elements of the interface, when no element lies before it.
#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Pointer.h"

#include <array>

namespace engine {

class ColliderPress {
public:
    static ColliderPress& Get();

private:
    ColliderPress();
    void HandleInput();

    std::array<Ref<Object>, Input::Fingers> pressed; ///< by each finger
};

} // namespace engine
