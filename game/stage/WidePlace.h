/// The place of an object in a wide window, which shows more of the scene than an upright screen. In windows between
/// upright and wide, the object stands between both places. The code that fits the cameras calls `Arrange`.
#pragma once

#include "engine/object/Component.h"

#include <optional>

namespace rvx {

class WidePlace : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 place; ///< relative to the parent, like its place in an upright window

    /// Returns how much room there is beside the screen: from 0 in an upright window to 1 in windows of 16:9 and wider.
    static float Room();
    void Arrange(float room);
    void StepTo(engine::Vec2 other); ///< moves the object to another place until StepBack
    void StepBack();

private:
    std::optional<engine::Vec3> upright;
    std::optional<engine::Vec2> home; ///< the place to step back to
};

} // namespace rvx
