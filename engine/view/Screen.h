/// The part of the window that shows the game: all of it, unless the window is very narrow or wide, or the game stands
/// or lies otherwise than the window. Bars fill the rest, or what cameras with `fillsWindow` see there.
/// Without a window it stands upright, 540 by 960.
#pragma once

#include "engine/base/Math.h"

namespace engine {

struct View;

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

    /// All of the window, in pixels.
    static Vec2 WindowSize() { return window; }
    static bool IsWindowWide() { return window.x > window.y; }
    /// How much broader the window is than the screen in it; 1: the screen reaches its edges.
    static float Breadth() { return window.x / area.width; }

    static ScreenOrientation Orientation();
    /// From the start of the next frame to the next call the game stands or lies like this, whatever shape the window
    /// has. The window belongs to the player and never changes for it.
    static void SetOrientation(ScreenOrientation orientation);

    /// A view that reaches an edge of the screen goes on to the window's.
    static View ToWindowEdges(const View& view);

    /// Once in a frame, before anybody asks.
    static void Fit(int windowWidth, int windowHeight);

private:
    static inline constinit ScreenOrientation wanted = ScreenOrientation::AutoRotation;
    static inline constinit ScreenOrientation next = ScreenOrientation::AutoRotation; ///< from the next frame on
    static inline constinit Vec2 window{540, 960};
    static inline constinit Rect area{0, 0, 540, 960};
};

} // namespace engine
