/// Decides and measures the size of windows. Only for use in this folder.
#pragma once

#include "engine/base/Math.h"

struct SDL_Window;

namespace engine {

/// Returns the size of a window that the player hasn't resized. This is the usual size, but smaller if the screen has
/// less room, larger on a large screen, where it would look tiny, and upright on an upright screen, as on phones.
Vec2 FirstSize(Vec2 room, Vec2 usual);

/// Asks the X server for the real size of the window in pixels, because SDL still reports the requested size if the
/// window manager has refused it. Without an X server, returns false and changes nothing: SDL's size is right then.
bool MeasureOnDesktop(SDL_Window* window, int& width, int& height);

} // namespace engine
