/// Cuts off what its element and all below it draw outside its rectangle, and the presses there. Not for turned ones.
#pragma once

#include "engine/object/Component.h"

namespace engine {

class RectMask : public Component {
public:
    void Describe(Describer&);

private:
    friend class Canvas;

    void Update();

    Rect visible; ///< in world units, other masks above it included
    RectMask* outer = nullptr;
};

} // namespace engine
