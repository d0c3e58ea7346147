/// Places its element as if the parent extended to the edges of the window, as the stage of a song does. Elements at an
/// edge of the parent move to that edge of the window. Elements that fill the parent fill the window.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <limits>

namespace rvx {

class ToWindowEdges : public engine::Component {
public:
    void Describe(engine::Describer&);

    float most = std::numeric_limits<float>::infinity(); ///< the largest extension of the parent to each side, in units

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    void Arrange();

    engine::Vec2 beside; ///< the current extension to each side, in units
};

} // namespace rvx
