/*
 * Passes links to the system through SDL. An empty address and a missing window count as success,
 * so false means only a refused address or an SDL error.
 */
#include "engine/input/Links.h"

#include "engine/base/Log.h"
#include "engine/base/Uri.h"

#include <SDL2/SDL.h>
#include <string_view>

namespace engine {

bool HasWindow()
{
    // The driver is null until SDL's video is initialized, and this counts as no window.
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen";
}

bool OpenLink(const std::string& address)
{
    if (address.empty())
        return true;
    std::optional<Uri> uri = Uri::Parse(address);
    if (!uri || !(uri->IsWeb() || uri->scheme == "mailto")) {
        LogWarning("Not opened, since it is no web or mail address: {}", address);
        return false;
    }
    LogInfo("Open link: {}", uri->Text());
    if (!HasWindow() || SDL_OpenURL(uri->Text().c_str()) == 0)
        return true;
    LogWarning("The link can't be opened: {}", SDL_GetError());
    return false;
}

} // namespace engine
