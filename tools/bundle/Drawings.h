/// Converts SVG drawings to the files that the game reads: a picture without its transparent edges, and a file with its
/// size, pivot and border.
#pragma once

#include <filesystem>

/// Writes `lamp.svg` as `lamp.png` and `lamp.sprite.json`, at the same place below `output`. Throws std::runtime_error.
void RenderDrawing(const std::filesystem::path& folder, const std::filesystem::path& file,
                   const std::filesystem::path& output);
