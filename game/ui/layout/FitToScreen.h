/// A dialog that needs at least this size. If the screen has less room above its banner, the dialog is drawn smaller.
/// Over a play, which is an upright strip of a wide window, it is drawn larger if it fits.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace rvx {

class FitToScreen : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 size;             ///< in units
    engine::Vec2 sizeWide;         ///< used if the room is wider than high; zero: `size` is used
    bool isAsWideAsWindow = false; ///< over a play, can use the whole width of the window

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    engine::Rect Room(); ///< the usable part of the parent, in its units
    void Arrange();

    engine::Rect arranged; ///< the room for which it was arranged last
    float largest = 0;     ///< the largest scale at that time
};

} // namespace rvx
