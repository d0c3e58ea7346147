#include "engine/view/Screen.h"

#include <algorithm>

namespace engine {

namespace {

// Width to height of the narrowest and the broadest picture that stands upright; lying ones are the same turned.
constexpr float Narrowest = 9 / 21.0f, Broadest = 3 / 4.0f;

} // namespace

void Screen::Fit(int windowWidth, int windowHeight)
{
    const float width = float(std::max(1, windowWidth)), height = float(std::max(1, windowHeight));
    const float aspect = width / height;
    const float fitting =
        aspect <= 1 ? std::clamp(aspect, Narrowest, Broadest) : std::clamp(aspect, 1 / Broadest, 1 / Narrowest);
    Vec2 size{width, height};
    if (fitting < aspect)
        size.x = std::round(height * fitting);
    else if (fitting > aspect)
        size.y = std::round(width / fitting);
    area = {std::floor((width - size.x) / 2), std::floor((height - size.y) / 2), size.x, size.y};
}

} // namespace engine
