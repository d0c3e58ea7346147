/*
 * Fits a new window into the room on a screen, and reads the size that a window really has under
 * X11.
 */
#include "engine/graphics/WindowSize.h"

#include <SDL2/SDL_syswm.h>
#include <algorithm>
#include <cmath>

namespace engine {

Vec2 FirstSize(Vec2 room, Vec2 usual)
{
    constexpr float Share = 0.85f; // of the screen's height, on a large screen
    if (room.x <= 0 || room.y <= 0)
        return usual;
    if (room.y > room.x && usual.x > usual.y)
        usual.x = usual.y * usual.y / usual.x;
    const float most = std::min(room.x / usual.x, room.y / usual.y);
    // Enlarges up to the share but never beyond the room: for a usual height of 960, a room 1400
    // high gives about 1.24, and one 800 high about 0.83.
    const float scale = std::min(most, std::max(1.0f, room.y * Share / usual.y));
    return {std::floor(usual.x * scale), std::floor(usual.y * scale)};
}

bool MeasureOnDesktop(SDL_Window* window, int& width, int& height)
{
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11)
        return false;
    XWindowAttributes found;
    if (!XGetWindowAttributes(info.info.x11.display, info.info.x11.window, &found))
        return false;
    width = found.width;
    height = found.height;
    return true;
}

} // namespace engine
