#include "engine/audio/SystemSound.h"

#include "engine/audio/SoundServer.h"

#include <SDL.h>

namespace engine {

/// SDL copies the names of the server's default devices without checking them. If there are none, this would crash the
/// program, so the server is asked first.
SystemSound::SystemSound()
{
    if (SoundServer().LacksDevices())
        SDL_SetError("the sound server has no devices, or doesn't answer");
    else
        isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
}

SystemSound::~SystemSound()
{
    if (isReady)
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

} // namespace engine
