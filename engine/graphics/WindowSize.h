/// How large windows are. For this folder only.
#pragma once

#include "engine/base/Math.h"

struct SDL_Window;

namespace engine {

/// Of one that nobody has sized: as it is usual, but smaller on a screen that has less room, larger on a large one,
/// where it would be a stamp, and upright on an upright one, as those of telephones are.
Vec2 FirstSize(Vec2 room, Vec2 usual);

/// What a window manager really gave, in pixels. SDL goes on telling the size that was asked for when the window
/// manager refuses it; X knows better. False, and nothing changes, where SDL's word holds.
bool MeasureOnDesktop(SDL_Window* window, int& width, int& height);

} // namespace engine
