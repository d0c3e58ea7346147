/// Converts a file of our art to pixels: renders it in the resolution of its folder and cuts off its transparent edges.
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
    int left = 0, bottom = 0;     ///< texels that were cut off there
    int columns = 0, rows = 0;    ///< texels that remain
    bool opaque = false;
    std::vector<uint32_t> texels; ///< premultiplied, red first, the bottom row first

    int page = 0, x = 0, y = 0; ///< number of the page, and the place on it in texels
};

/// Throws std::runtime_error if the file can't be used. `cache` is a folder that keeps rendered pictures.
Picture LoadPicture(const std::filesystem::path& art, const std::filesystem::path& file,
                    const std::filesystem::path& cache);
