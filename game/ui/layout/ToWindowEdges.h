/// Its element lies as if the parent went on to the edges of the window, where a song's stage does: what is at an edge
/// stays at one, and what fills the parent fills all that is seen.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <limits>

namespace rvx {

class ToWindowEdges : public engine::Component {
public:
    void Describe(engine::Describer&);

    float most = std::numeric_limits<float>::infinity(); ///< units that the parent may go on to each side

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    void Arrange();

    engine::Vec2 beside; ///< units that are seen to each side of the parent
};

} // namespace rvx
