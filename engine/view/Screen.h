/// The part of the window that shows the game: all of it, unless the window is so narrow, wide or square that bars
/// must fill the rest. Without a window it has the size of the window that opens first.
#pragma once

#include "engine/base/Math.h"

namespace engine {

/// How the device is held. The numbers stand in data.
enum class ScreenOrientation {
    Unknown,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation, ///< as the window is
};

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

    static ScreenOrientation Orientation();
    /// Turns the window at the start of the next frame. Until the next call the game stands or lies like this, whatever
    /// shape the window gets.
    static void SetOrientation(ScreenOrientation orientation);

    /// Once in a frame, before anybody asks.
    static void Fit(int windowWidth, int windowHeight);

private:
    static void Turn();

    static inline constinit ScreenOrientation wanted = ScreenOrientation::AutoRotation;
    static inline constinit bool isTurning = false;
    static inline constinit Vec2 window{540, 960};
    static inline constinit Rect area{0, 0, 540, 960};
};

} // namespace engine
