/// Keeps the atlas and glyph pages that are in use on the graphics device, as layers of one array texture, so that the
/// order of drawing never asks for another texture. For this folder only.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace engine {

/// Pages by number: first those of the atlas, then those of the glyphs, last a white one for plain rectangles.
constexpr int PageLimit = 64; ///< as many fit a bit set and a shader's table
constexpr int FirstGlyphPage = 47;
constexpr int WhitePage = 63;
constexpr int AtlasPageSize = 2048;

class PageStore {
public:
    /// For each page: offset, scale and layer of its texels on the array texture.
    using Table = std::array<std::array<float, 4>, PageLimit>;

    ~PageStore();
    /// Brings the pages of the bit set, and what changed on them, to the device.
    const Table& Prepare(uint64_t used);
    unsigned Name() const { return device; }

private:
    void Allocate(int layers);

    Table table{};
    std::vector<int> pageOfLayer; ///< -1: free
    unsigned device = 0;
    int side = 1024;
};

} // namespace engine
