/// The part of the window that shows the game. It is the whole window, unless the window is very narrow or wide, or has
/// another orientation than the game. The rest of the window shows bars, or what cameras with `fillsWindow` see there.
/// Without a window, the screen is upright, 540 by 960.
#pragma once

#include "engine/base/Math.h"

namespace engine {

struct View;

/// How the device is held. The numbers are stored in data.
enum class ScreenOrientation {
    Unknown,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation, ///< like the window
};

struct Screen {
    static int Width() { return int(area.width); }
    static int Height() { return int(area.height); }
    static Vec2 Size() { return area.Size(); }
    /// Returns the part of the screen that no camera hole or round corner covers. Here it is the whole screen.
    static Rect SafeArea() { return {0, 0, area.width, area.height}; }
    /// Returns where the screen lies in the window, in pixels from the bottom left.
    static const Rect& Area() { return area; }
    /// Converts pixels of the window to pixels of the screen. Both are counted from the bottom left.
    static Vec2 FromWindow(Vec2 point) { return point - Vec2{area.x, area.y}; }

    /// Returns the size of the whole window, in pixels.
    static Vec2 WindowSize() { return window; }
    static bool IsWindowWide() { return window.x > window.y; }
    /// Returns the width of the window divided by that of the screen. 1 if the screen reaches the left and right edges.
    static float WindowToScreenWidth() { return window.x / area.width; }

    static ScreenOrientation Orientation();
    /// Sets the orientation of the game from the start of the next frame on. The window keeps its shape, because it
    /// belongs to the player.
    static void SetOrientation(ScreenOrientation orientation);

    /// Extends a view to the edges of the window, on those sides where it reaches the edge of the screen.
    static View ToWindowEdges(const View& view);

    /// Computes the screen from the size of the window. Called at the start of each frame, before other code needs it.
    static void Fit(int windowWidth, int windowHeight);

private:
    static inline constinit ScreenOrientation wanted = ScreenOrientation::AutoRotation;
    static inline constinit ScreenOrientation next = ScreenOrientation::AutoRotation; ///< from the next frame on
    static inline constinit Vec2 window{540, 960};
    static inline constinit Rect area{0, 0, 540, 960};
};

} // namespace engine
