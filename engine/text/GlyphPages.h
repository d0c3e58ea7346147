/// Pictures of the glyphs in use, packed on square pages of coverage. The renderer keeps a copy of each page as a
/// texture. Main thread only.
#pragma once

#include "engine/base/Math.h"
#include "engine/text/Font.h"

namespace engine {

struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
    bool Empty() const { return width == 0 || height == 0; }
};

struct PagedGlyph {
    int page = -1; ///< -1: nothing to draw
    /// Pixels, from the pen on the base line; y goes up.
    Rect place;
    /// Fractions of the page. (x, y) belongs to the lower left corner of `place`; the height is negative, since pages
    /// start with their top row.
    Rect texture;
};

class GlyphPages {
public:
    static constexpr int Size = 1024;    ///< pixels along a side
    static constexpr int UsualPages = 8; ///< with more than these a frame starts afresh, with the glyphs it needs
    static constexpr int MostPages = 16; ///< layers that the renderer's texture must be able to hold

    /// The pages that all texts share.
    static GlyphPages& Shared();

    const PagedGlyph& Find(Font& font, const FontGlyph& glyph, const GlyphLook& look);

    /// To be called before the texts of a frame are laid out: the only moment in which glyphs are thrown away.
    void BeginFrame();
    /// Counts how often all glyphs were thrown away. Places found under another number are void.
    unsigned Generation() const { return generation; }

    int Count() const { return int(pages.size()); }
    /// Size x Size bytes, top row first.
    const uint8_t* Coverage(int page) const { return pages[page].coverage.data(); }
    /// The part that changed since the last call; empty when none did.
    PixelRect TakeChange(int page);

private:
    struct Shelf {
        int y, height, end;
    };
    struct Page {
        std::vector<uint8_t> coverage;
        std::vector<Shelf> shelves;
        int bottom = 0; ///< first row below the last shelf
        PixelRect change;
    };

    PagedGlyph Add(Font& font, const FontGlyph& glyph, const GlyphLook& look);
    bool Reserve(int width, int height, int& page, int& x, int& y);
    static bool ReserveOn(Page& page, int width, int height, int& x, int& y);

    std::vector<Page> pages;
    std::unordered_map<uint64_t, PagedGlyph> glyphs;
    GlyphImage image;
    unsigned generation = 0;
    int framesSinceClearing = 0;
    bool full = false;
};

} // namespace engine
