/*
 * Turns each kind of feedback into one rumble of fixed strength and length on the first game pad
 * that SDL can open. Pad keeps that pad until it is unplugged, and otherwise searches again at
 * each call.
 */
#include "engine/input/Haptics.h"

#include <SDL2/SDL.h>

namespace engine {

/// Returns the first game pad that is plugged in, or null if there is none.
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

bool Haptics::CanBeFelt()
{
    SDL_GameController* pad = Pad();
    return pad && SDL_GameControllerHasRumble(pad);
}

static void Rumble(Uint16 strength, Uint32 milliseconds)
{
    // The low-frequency motor stays off, and `strength` drives the high-frequency one. Selection's
    // 0x3000 is about 19% of the full 0xffff.
    if (SDL_GameController* pad = Haptics::isOn ? Pad() : nullptr)
        SDL_GameControllerRumble(pad, 0, strength, milliseconds);
}

void Haptics::Selection() { Rumble(0x3000, 20); }
void Haptics::Success() { Rumble(0x7000, 120); }
void Haptics::Warning() { Rumble(0x9000, 200); }
void Haptics::Failure() { Rumble(0xc000, 350); }
void Haptics::LightImpact() { Rumble(0x4000, 40); }
void Haptics::MediumImpact() { Rumble(0x7000, 50); }
void Haptics::HeavyImpact() { Rumble(0xc000, 60); }
void Haptics::RigidImpact() { Rumble(0xa000, 30); }
void Haptics::SoftImpact() { Rumble(0x3000, 80); }

} // namespace engine
