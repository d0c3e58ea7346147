/// The part of the window that shows the game: all of it, unless the window is so narrow, wide or square that bars
/// must fill the rest. Without a window it has the size of the window that opens first.
#pragma once

#include "engine/base/Math.h"

namespace engine {

struct Screen {
    static int Width() { return int(area.width); }
    static int Height() { return int(area.height); }
    static Vec2 Size() { return area.Size(); }
    /// What no camera hole or round corner covers: on this side of the glass, all of it.
    static Rect SafeArea() { return {0, 0, area.width, area.height}; }
    /// Pixels of the window, from its bottom left.
    static const Rect& Area() { return area; }
    /// From pixels of the window to pixels of the screen; both from the bottom left.
    static Vec2 FromWindow(Vec2 point) { return point - Vec2{area.x, area.y}; }

    /// Once in a frame, before anybody asks.
    static void Fit(int windowWidth, int windowHeight);

private:
    static inline constinit Rect area{0, 0, 540, 960};
};

} // namespace engine
