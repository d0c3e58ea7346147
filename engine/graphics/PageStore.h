/// Keeps the atlas and glyph pages that are in use on the graphics device, as layers of one array texture, so that the
/// order of drawing never asks for another texture. For this folder only.
#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <vector>

namespace engine {

class Atlas;
struct PixelRect;

/// Pages by number: first those of the atlas, then those of the glyphs, last a white one for plain rectangles.
constexpr int PageLimit = 128;
constexpr int FirstGlyphPage = 111;
constexpr int WhitePage = 127;
constexpr int AtlasPageSize = 2048;

using PageSet = std::bitset<PageLimit>;

class PageStore {
public:
    /// For each page: offset, scale and layer of its texels on the array texture.
    using Table = std::array<std::array<float, 4>, PageLimit>;

    ~PageStore();

    /// Small windows take coarser pages. Once in a frame.
    void BeginFrame(int windowWidth, int windowHeight);
    /// Brings the pages of the set, and what changed on them, to the device.
    const Table& Prepare(const PageSet& used);
    unsigned Name() const { return device; }

private:
    struct Layer {
        int home = -1; ///< the first page on it; -1: free
        unsigned lastUse = 0;
    };

    void Release();
    void Allocate(size_t count);
    int HomeOf(int page) const;
    bool MakeRoom(const PageSet& homes);
    void Load(int page);
    void LoadAtlasPage(int page, int layer);
    void LoadGlyphs(int page, int firstRow, int rows);
    void Send(int mip, int layer, const PixelRect& place, const std::vector<uint32_t>& texels);
    int Side() const { return AtlasPageSize >> level; }

    Table table{};
    PageSet present; ///< homes that have a layer
    PageSet loaded;
    std::vector<Layer> layers;
    unsigned device = 0, frame = 0;
    int level = 1;
};

} // namespace engine
