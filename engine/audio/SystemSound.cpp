#include "engine/audio/SystemSound.h"

#include "engine/audio/SoundServer.h"

#include <SDL.h>

namespace engine {

/// SDL copies the names of the server's own choices without a look: where there are none, that ends the program.
SystemSound::SystemSound()
{
    if (SoundServer().LacksDevices())
        SDL_SetError("the sound server has none");
    else
        isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
}

SystemSound::~SystemSound()
{
    if (isReady)
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

} // namespace engine
