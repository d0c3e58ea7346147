/// Where something of the world stands in a wide window, when the scene goes on beside the screen. In windows between
/// upright and wide it stands between both places. Whoever fits the cameras arranges it.
#pragma once

#include "engine/object/Component.h"

#include <optional>

namespace rvx {

class WidePlace : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 place; ///< as its place in an upright window, seen from the parent

    /// Beside the screen: 0 in an upright window, 1 in one of 16:9 and in broader ones.
    static float Room();
    void Arrange(float room);
    void StepTo(engine::Vec2 other); ///< for a while
    void StepBack();

private:
    std::optional<engine::Vec3> upright;
    std::optional<engine::Vec2> home; ///< the place to step back to
};

} // namespace rvx
