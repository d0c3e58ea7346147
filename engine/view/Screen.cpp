/*
 * Places the game's screen within the window. Fit limits the window's ratio of width to height to
 * what the wanted orientation permits and centres an area of that ratio. SetOrientation only notes
 * the new value, which a callback adopts before the window is measured. ToWindowEdges enlarges a
 * view beyond that area, while what it showed on the screen stays in place.
 */
#include "engine/view/Screen.h"

#include "engine/graphics/Renderer.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"

#include <algorithm>
#include <utility>

namespace engine {

DESCRIBE_ENUM(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation)

namespace {

// The smallest and the largest ratio of width to height of an upright screen. For wide screens, they are inverted.
// Devices that are sold as 21:9 have up to 43:18.
constexpr float Narrowest = 18 / 43.0f, Broadest = 3 / 4.0f;

bool IsWide(ScreenOrientation orientation)
{
    return orientation == ScreenOrientation::LandscapeLeft || orientation == ScreenOrientation::LandscapeRight;
}

/// Returns the nearest ratio of width to height that the game can have.
float FittingAspect(ScreenOrientation orientation, float aspect)
{
    // Inverting swaps the limits: wide screens range from 4:3 to 43:18.
    if (IsWide(orientation))
        return std::clamp(aspect, 1 / Broadest, 1 / Narrowest);
    // AutoRotation permits upright and wide shapes, from 18:43 to 43:18. The remaining values,
    // Unknown included, count as upright.
    return std::clamp(aspect, Narrowest, orientation == ScreenOrientation::AutoRotation ? 1 / Narrowest : Broadest);
}

} // namespace

ScreenOrientation Screen::Orientation()
{
    // Tells the actual shape, not the wanted orientation; a square counts as portrait.
    return area.width > area.height ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
}

void Screen::SetOrientation(ScreenOrientation orientation)
{
    static const auto turn = [] {
        // Fits here too, because without a display UpdateWindow returns before it calls Fit.
        if (std::exchange(wanted, next) != next)
            Fit(int(window.x), int(window.y));
    };
    static const InFrame inFrame(Phase::Arrivals, turn, -110); // before the window is measured
    next = orientation;
}

View Screen::ToWindowEdges(const View& view)
{
    const Rect& seen = view.viewport;
    const float left = seen.x <= area.x ? 0 : seen.x, right = seen.Right() >= area.Right() ? window.x : seen.Right();
    const float bottom = seen.y <= area.y ? 0 : seen.y, top = seen.Top() >= area.Top() ? window.y : seen.Top();
    View wide = view;
    wide.viewport = {left, bottom, right - left, top - bottom};
    const Vec2 away = seen.Center() - wide.viewport.Center(), size = wide.viewport.Size();
    // Clip coordinates span -1 to 1 across the viewport, hence the factor 2 for the shift. A view
    // 600 wide, centred in a window of 1000, is scaled by 0.6 and not shifted.
    const Affine narrowed{seen.width / size.x, 0, 0, seen.height / size.y, away.x / size.x * 2, away.y / size.y * 2};
    wide.toClip = narrowed * view.toClip;
    return wide;
}

void Screen::Fit(int windowWidth, int windowHeight)
{
    // At least one pixel, so that an empty window doesn't cause a division by zero.
    const float width = float(std::max(1, windowWidth)), height = float(std::max(1, windowHeight));
    window = {width, height};
    const float aspect = width / height, fitting = FittingAspect(wanted, aspect);
    Vec2 size{width, height};
    // A portrait game in a window of 1600 by 900 has a ratio of 0.75 instead of 1.78, so it
    // becomes 675 wide and starts at x = 462.
    if (fitting < aspect)
        size.x = std::round(height * fitting);
    else if (fitting > aspect)
        size.y = std::round(width / fitting);
    area = {std::floor((width - size.x) / 2), std::floor((height - size.y) / 2), size.x, size.y};
}

} // namespace engine
