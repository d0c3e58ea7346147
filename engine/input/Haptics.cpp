#include "engine/input/Haptics.h"

#include <SDL2/SDL.h>

namespace engine {

/// The first one that is plugged in; null when there is none.
static SDL_GameController* Pad()
{
    static SDL_GameController* pad = nullptr;
    if (pad && SDL_GameControllerGetAttached(pad))
        return pad;
    if (!SDL_WasInit(SDL_INIT_VIDEO) || SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0)
        return nullptr;
    for (int i = 0; i < SDL_NumJoysticks(); ++i)
        if (SDL_IsGameController(i) && (pad = SDL_GameControllerOpen(i)))
            return pad;
    return pad = nullptr;
}

void Haptics::LightImpact()
{
    constexpr Uint16 Strength = 0x4000;
    constexpr Uint32 Milliseconds = 40;
    if (SDL_GameController* pad = Pad())
        SDL_GameControllerRumble(pad, 0, Strength, Milliseconds);
}

} // namespace engine
