/*
 * Wraps SDL's cursor switch, whose SDL_QUERY argument reads the state without changing it.
 */
#include "engine/input/MousePointer.h"

#include <SDL2/SDL.h>

namespace engine {

void ShowMousePointer(bool isShown) { SDL_ShowCursor(isShown ? SDL_ENABLE : SDL_DISABLE); }

bool IsMousePointerShown() { return SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE; }

} // namespace engine
