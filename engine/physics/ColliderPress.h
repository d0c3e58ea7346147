/// Lets fingers press boxes in the scene. Components on the box's object get the same IPointerDown and IPointerUp as
/// elements of the interface, unless such an element covers the box.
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

    std::array<Ref<Object>, Input::Fingers> pressed; ///< the object that each finger presses
};

} // namespace engine
