/// SVG drawings as the game reads them: a picture without its empty edges, and a file that says how it is meant.
#pragma once

#include <filesystem>

/// `lamp.svg` becomes `lamp.png` and `lamp.sprite.json` at the same place below `output`. Throws std::runtime_error.
void RenderDrawing(const std::filesystem::path& folder, const std::filesystem::path& file,
                   const std::filesystem::path& output);
