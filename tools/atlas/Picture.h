/// One file of our art as pixels: rendered as finely as its folder asks for, its transparent edges cut off.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

struct Picture {
    std::string name;            ///< path below the art folder, without extension
    float width = 0, height = 0; ///< of the whole picture, in its own units
    float pivotX = 0.5f, pivotY = 0.5f;
    float border[4] = {};         ///< left, bottom, right, top, in units
    float unitsX = 1, unitsY = 1; ///< units for each texel
    int left = 0, bottom = 0;     ///< texels cut off there
    int columns = 0, rows = 0;    ///< texels that are left
    bool opaque = false;
    std::vector<uint32_t> texels; ///< premultiplied, red first, the bottom row first

    int page = 0, x = 0, y = 0; ///< where it was packed
};

/// Throws std::runtime_error with the reason. `cache` is a folder that keeps what was rendered.
Picture LoadPicture(const std::filesystem::path& art, const std::filesystem::path& file,
                    const std::filesystem::path& cache);
