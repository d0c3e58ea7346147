/*
 * Remembers each text set here, but returns that copy only while SDL's video isn't started;
 * otherwise the system is asked.
 */
#include "engine/input/Clipboard.h"

#include <SDL2/SDL.h>

namespace engine {

static std::string& OwnText()
{
    static std::string text;
    return text;
}

std::string Clipboard::Text()
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        return OwnText();
    char* text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    // The caller owns SDL's copy.
    SDL_free(text);
    return result;
}

void Clipboard::SetText(const std::string& text)
{
    OwnText() = text;
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_SetClipboardText(text.c_str());
}

} // namespace engine
