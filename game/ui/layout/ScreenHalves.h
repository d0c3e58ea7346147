/// Two halves of a screen: one above the other, or side by side when the screen lies. They are made smaller where they
/// don't fit, and get the room that is left.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace rvx {

class ScreenHalves : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> first, second;
    engine::Vec2 firstSize, secondSize; ///< the least that each needs, in units
    float firstShare = 0.5f;            ///< of the height, when they lie one above the other; 0: no more than it needs

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    void Arrange();

    engine::Vec2 arranged; ///< the size for which they lie right
};

} // namespace rvx
