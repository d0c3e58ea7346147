/// Cuts off what its element and everything below it draw outside its rectangle, and ignores presses there. Not for
/// rotated elements.
#pragma once

#include "engine/object/Component.h"

namespace engine {

class RectMask : public Component {
public:
    void Describe(Describer&);

private:
    friend class Canvas;

    void Update();

    Rect visible; ///< in world units, and limited by the masks around this one
    RectMask* outer = nullptr;
};

} // namespace engine
