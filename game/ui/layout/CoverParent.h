/// Makes a picture cover its parent without changing the picture's proportions. Parts of it may lie outside of the
/// parent, so give the parent a RectMask.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace rvx {

class CoverParent : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 shape{1, 1}; ///< width and height of the picture
    /// The part of the picture that stays visible. 0 is the left or lower edge, 1 the right or upper one.
    engine::Vec2 focus{0.5f, 0.5f};

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    void Arrange();

    engine::Vec2 covered;
};

} // namespace rvx
