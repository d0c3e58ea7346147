/// What a window manager really gave. For this folder only.
#pragma once

struct SDL_Window;

namespace engine {

/// Pixels. SDL goes on telling the size that was asked for when the window manager refuses it; X knows better.
/// False, and nothing changes, where SDL's word holds.
bool MeasureOnDesktop(SDL_Window* window, int& width, int& height);

} // namespace engine
