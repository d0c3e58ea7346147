#include "engine/view/Screen.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/view/Display.h"

#include <algorithm>
#include <utility>

namespace engine {

DESCRIBE_ENUM(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation)

namespace {

// Width to height of the narrowest and the broadest picture that stands upright; lying ones are the same turned.
constexpr float Narrowest = 9 / 21.0f, Broadest = 3 / 4.0f;

bool Lies(ScreenOrientation orientation, Vec2 window)
{
    switch (orientation) {
    case ScreenOrientation::Portrait:
    case ScreenOrientation::PortraitUpsideDown:
        return false;
    case ScreenOrientation::LandscapeLeft:
    case ScreenOrientation::LandscapeRight:
        return true;
    default:
        return window.x > window.y;
    }
}

} // namespace

ScreenOrientation Screen::Orientation()
{
    return area.width > area.height ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
}

void Screen::SetOrientation(ScreenOrientation orientation)
{
    static const bool once = [] {
        World::Get().On(Phase::Arrivals, Turn, -110); // before the window is measured
        return true;
    }();
    (void)once;
    wanted = orientation;
    isTurning = true;
}

void Screen::Turn()
{
    if (!std::exchange(isTurning, false))
        return;
    Vec2 size = window;
    if (Lies(wanted, size) != (size.x > size.y))
        std::swap(size.x, size.y);
    if (Display* display = Display::Current(); display && size != window) {
        Window& real = display->GetWindow();
        real.Resize(int(size.x), int(size.y));
        size = {float(real.Width()), float(real.Height())};
    }
    Fit(int(size.x), int(size.y));
}

void Screen::Fit(int windowWidth, int windowHeight)
{
    const float width = float(std::max(1, windowWidth)), height = float(std::max(1, windowHeight));
    window = {width, height};
    const float aspect = width / height;
    const float fitting = Lies(wanted, window) ? std::clamp(aspect, 1 / Broadest, 1 / Narrowest)
                                               : std::clamp(aspect, Narrowest, Broadest);
    Vec2 size{width, height};
    if (fitting < aspect)
        size.x = std::round(height * fitting);
    else if (fitting > aspect)
        size.y = std::round(width / fitting);
    area = {std::floor((width - size.x) / 2), std::floor((height - size.y) / 2), size.x, size.y};
}

} // namespace engine
