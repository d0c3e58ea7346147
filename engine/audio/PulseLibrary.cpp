#include "engine/audio/PulseLibrary.h"

#include <SDL.h>

namespace engine {

const PulseLibrary* PulseLibrary::Loaded()
{
    static void* const file = SDL_LoadObject("libpulse.so.0"); // stays loaded, because other code may use it
    if (!file)
        return nullptr;
#define MEMBER(name) .name = reinterpret_cast<decltype(&pa_##name)>(SDL_LoadFunction(file, "pa_" #name)),
    static const PulseLibrary library{PULSE_FUNCTIONS(MEMBER)};
#undef MEMBER
    return &library;
}

} // namespace engine
