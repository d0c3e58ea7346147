/// A window over the screen that has at least this room: where a screen has less, above its banner, it is drawn
/// smaller. Over a play, which is an upright strip of a wide window, it is drawn larger as far as it fits.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace rvx {

class LeastSize : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 size;             ///< in units
    engine::Vec2 sizeLying;        ///< the same where there is more breadth than height, if it is another one
    bool isAsWideAsWindow = false; ///< over a play: its room goes on to the left and right of the screen

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    engine::Rect Room(); ///< of the parent, in its units
    void Arrange();

    engine::Rect arranged; ///< the part of the parent for which it lies right,
    float largest = 0;     ///< and the largest scale
};

} // namespace rvx
