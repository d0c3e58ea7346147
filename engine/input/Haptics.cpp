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

static void Rumble(Uint16 strength, Uint32 milliseconds)
{
    if (SDL_GameController* pad = Haptics::isOn ? Pad() : nullptr)
        SDL_GameControllerRumble(pad, 0, strength, milliseconds);
}

void Haptics::LightImpact() { Rumble(0x4000, 40); }
void Haptics::MediumImpact() { Rumble(0x7000, 50); }
void Haptics::Failure() { Rumble(0xc000, 350); }

} // namespace engine
