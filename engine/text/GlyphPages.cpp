#include "engine/text/GlyphPages.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr int border = 1; // empty texels around each glyph, so that its edges stay soft when it is moved or scaled

/// Packs everything that distinguishes two glyph pictures into 54 bits.
uint64_t Key(const Font& font, const FontGlyph& glyph, const GlyphLook& look)
{
    uint64_t key = uint64_t(font.Number()) & 0x3FF;
    key = key << 4 | glyph.face;
    key = key << 16 | (glyph.index & 0xFFFF);
    key = key << 9 | uint64_t(look.size);
    key = key << 8 | uint64_t(ToInt(look.outline * 4));
    key = key << 5 | uint64_t(look.softness);
    return key << 2 | uint64_t(ToInt(look.shiftX * 4));
}

PixelRect Union(const PixelRect& a, const PixelRect& b)
{
    if (a.Empty())
        return b;
    int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

} // namespace

GlyphPages& GlyphPages::Shared()
{
    static GlyphPages cache;
    return cache;
}

const PagedGlyph& GlyphPages::Find(Font& font, const FontGlyph& glyph, const GlyphLook& look)
{
    auto [place, isNew] = glyphs.try_emplace(Key(font, glyph, look));
    if (isNew)
        place->second = Add(font, glyph, look);
    return place->second;
}

void GlyphPages::BeginFrame()
{
    // Don't clear more often: a screen that needs more than the usual pages would draw all its glyphs again in each
    // frame.
    constexpr int patience = 60;
    if (++framesSinceClearing < patience || Count() <= UsualPages)
        return;
    pages.clear();
    glyphs.clear();
    generation++;
    framesSinceClearing = 0;
}

PagedGlyph GlyphPages::Add(Font& font, const FontGlyph& glyph, const GlyphLook& look)
{
    font.Draw(glyph, look, image);
    if (image.coverage.empty())
        return {};
    int width = image.width + 2 * border, height = image.height + 2 * border;
    Spot spot = Reserve(width, height);
    if (spot.page < 0)
        return {};
    Write(spot, image);
    return {spot.page,
            {float(image.left - border), float(image.top - image.height - border), float(width), float(height)},
            {float(spot.x) / Size, float(spot.y + height) / Size, float(width) / Size, -float(height) / Size}};
}

GlyphPages::Spot GlyphPages::Reserve(int width, int height)
{
    Spot spot;
    if (width > Size || height > Size)
        return spot;
    // Search only the last two pages, because older ones are full except for small gaps.
    for (int page = std::max(0, Count() - 2); page < Count(); page++)
        if (ReserveOn(pages[page], width, height, spot)) {
            spot.page = page;
            return spot;
        }
    if (Count() == MostPages) {
        LogWarning("Too many letters in too many sizes: some are missing for a moment");
        return spot;
    }
    pages.push_back({std::vector<uint8_t>(size_t(Size) * Size), {}, {0, 0, Size, Size}});
    ReserveOn(pages.back(), width, height, spot);
    spot.page = Count() - 1;
    return spot;
}

/// Places glyphs in rows. Each row contains glyphs of nearly the same height.
bool GlyphPages::ReserveOn(Page& page, int width, int height, Spot& spot)
{
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= height && shelf.height <= height + height / 4 + 2 && shelf.end + width <= Size) {
            spot.x = std::exchange(shelf.end, shelf.end + width);
            spot.y = shelf.y;
            return true;
        }
    int bottom = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
    if (bottom + height > Size)
        return false;
    page.shelves.push_back({bottom, std::min((height + 3) / 4 * 4, Size - bottom), width});
    spot.x = 0;
    spot.y = bottom;
    return true;
}

void GlyphPages::Write(const Spot& spot, const GlyphImage& image)
{
    Page& page = pages[spot.page];
    int left = spot.x + border, top = spot.y + border;
    for (int row = 0; row < image.height; row++)
        std::copy_n(&image.coverage[size_t(row) * image.width], image.width,
                    &page.coverage[size_t(top + row) * Size + left]);
    page.change = Union(page.change, {left, top, image.width, image.height});
}

} // namespace engine
