/// Caches pictures of the glyphs in use. They are packed on square pages, which the renderer keeps as textures. Only
/// for the main thread.
#pragma once

#include "engine/base/Math.h"
#include "engine/text/Font.h"

#include <utility>

namespace engine {

struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
    bool Empty() const { return width == 0 || height == 0; }
};

struct PagedGlyph {
    int page = -1; ///< -1 if there is nothing to draw
    Rect place;    ///< in pixels, relative to the pen position on the base line; y goes up
    /// The part of the page, as fractions of its size. (x, y) is the lower left corner of the glyph. The height is
    /// negative, because pages begin with their top row.
    Rect texture;
};

class GlyphPages {
public:
    static constexpr int Size = 1024;    ///< texels along a side
    static constexpr int UsualPages = 8; ///< with more pages, the cache is cleared at the start of a frame
    static constexpr int MostPages = 16; ///< if these are full, new glyphs aren't drawn until the cache is cleared

    /// The cache that all texts share.
    static GlyphPages& Shared();

    const PagedGlyph& Find(Font& font, const FontGlyph& glyph, const GlyphLook& look);

    /// Clears the cache if it has too many pages, but not more than once in 60 frames. Call this before the texts of a
    /// frame are laid out. Glyphs are only removed here.
    void BeginFrame();
    /// Changes when the cache is cleared. Glyphs that were found before are then invalid.
    unsigned Generation() const { return generation; }

    int Count() const { return int(pages.size()); }
    /// Returns the page's Size x Size bytes, top row first.
    const uint8_t* Coverage(int page) const { return pages[page].coverage.data(); }
    /// Returns the part of the page that changed since the last call, or an empty rectangle.
    PixelRect TakeChange(int page) { return std::exchange(pages[page].change, {}); }

private:
    struct Shelf {
        int y, height, end;
    };
    struct Page {
        std::vector<uint8_t> coverage;
        std::vector<Shelf> shelves;
        PixelRect change;
    };
    struct Spot {
        int page = -1, x = 0, y = 0;
    };

    PagedGlyph Add(Font& font, const FontGlyph& glyph, const GlyphLook& look);
    Spot Reserve(int width, int height);
    static bool ReserveOn(Page& page, int width, int height, Spot& spot);
    void Write(const Spot& spot, const GlyphImage& image);

    std::vector<Page> pages;
    std::unordered_map<uint64_t, PagedGlyph> glyphs;
    GlyphImage image;
    unsigned generation = 0;
    int framesSinceClearing = 0;
};

} // namespace engine
