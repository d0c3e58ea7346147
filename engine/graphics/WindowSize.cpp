#include "engine/graphics/WindowSize.h"

#include <SDL2/SDL_syswm.h>

namespace engine {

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
