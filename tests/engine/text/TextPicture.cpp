/*
 * Holds a picture as colours in memory, into which glyphs and rectangles are mixed one by one, so
 * what is added later covers what was there. Both ways of painting end in Blend, which drops
 * pixels beyond the edges, so callers need not clip. Rows lie from the bottom up and are turned
 * over when the picture is saved.
 */
#include "tests/engine/text/TextPicture.h"

#include <SDL_image.h>

using namespace engine;

TextPicture::TextPicture(int width, int height, Color background)
    : width(width), height(height), pixels(size_t(width) * height, background)
{}

void TextPicture::Blend(int x, int y, Color color, float coverage)
{
    if (x < 0 || y < 0 || x >= width || y >= height)
        return;
    Color& pixel = pixels[size_t(y) * width + x];
    // The alpha goes into the weight instead of the target: with alpha 0.5 and coverage 0.5, a
    // quarter of the new colour is mixed in.
    pixel = Lerp(pixel, color.WithAlpha(1), coverage * color.a);
}

void TextPicture::Add(const std::vector<GlyphQuad>& quads, const GlyphPages& pages)
{
    for (const GlyphQuad& quad : quads) {
        const uint8_t* coverage = pages.Coverage(quad.page);
        int columns = int(std::lround(quad.place.width)), rows = int(std::lround(quad.place.height));
        for (int y = 0; y < rows; y++)
            for (int x = 0; x < columns; x++) {
                // Half a pixel is added to read at pixel centres: with 10 columns, x = 0 reads at
                // 0.05 of the quad's width.
                float u = quad.texture.x + (float(x) + 0.5f) / float(columns) * quad.texture.width;
                float v = quad.texture.y + (float(y) + 0.5f) / float(rows) * quad.texture.height;
                int texel = int(v * GlyphPages::Size) * GlyphPages::Size + int(u * GlyphPages::Size);
                Blend(int(std::lround(quad.place.x)) + x, int(std::lround(quad.place.y)) + y, quad.color,
                      float(coverage[texel]) / 255);
            }
    }
}

void TextPicture::AddRect(const Rect& rect, Color color)
{
    for (int y = int(rect.y); y < int(rect.Top()); y++)
        for (int x = int(rect.x); x < int(rect.Right()); x++)
            Blend(x, y, color, 1);
}

bool TextPicture::Save(const std::string& path) const
{
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
    if (!surface)
        return false;
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            const Color& color = pixels[size_t(height - 1 - y) * width + x];
            // A surface may pad its rows, so pitch leads to the next one, not width * 3.
            auto* out = static_cast<uint8_t*>(surface->pixels) + size_t(y) * surface->pitch + size_t(x) * 3;
            for (float part : {color.r, color.g, color.b})
                *out++ = uint8_t(std::lround(Clamp01(part) * 255));
        }
    bool saved = IMG_SavePNG(surface, path.c_str()) == 0;
    SDL_FreeSurface(surface);
    return saved;
}
