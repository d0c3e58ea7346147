/// A picture that covers its parent, whatever shape that has, and keeps its own: what is too much lies beside it. Give
/// the parent a RectMask.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace rvx {

class CoverParent : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 shape{1, 1};       ///< breadth and height of the picture
    engine::Vec2 focus{0.5f, 0.5f}; ///< the part of it that stays in view: 0 is its left or lower edge, 1 the other one

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    void Arrange();

    engine::Vec2 covered;
};

} // namespace rvx
