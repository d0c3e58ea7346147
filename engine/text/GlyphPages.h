/// Pictures of the glyphs in use, packed on square pages of coverage that the renderer keeps as textures.
/// Main thread only.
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
    int page = -1; ///< -1: nothing to draw
    Rect place;    ///< pixels, from the pen on the base line; y goes up
    /// Fractions of the page. (x, y) belongs to the lower left corner of `place`; the height is negative, since pages
    /// start with their top row.
    Rect texture;
};

class GlyphPages {
public:
    static constexpr int Size = 1024;    ///< texels along a side
    static constexpr int UsualPages = 8; ///< a frame that finds more than these starts afresh
    static constexpr int MostPages = 16; ///< then new glyphs stay away until the next frame

    /// The one that all texts share.
    static GlyphPages& Shared();

    const PagedGlyph& Find(Font& font, const FontGlyph& glyph, const GlyphLook& look);

    /// To be called before the texts of a frame are laid out: the only moment at which glyphs are thrown away.
    void BeginFrame();
    /// Changes when glyphs were thrown away: what was found before is void.
    unsigned Generation() const { return generation; }

    int Count() const { return int(pages.size()); }
    /// Size x Size bytes, top row first.
    const uint8_t* Coverage(int page) const { return pages[page].coverage.data(); }
    /// The part that changed since the last call; empty when none did.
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
