/// Paints placed glyphs as the renderer would, so that tests can look at texts without a window.
#pragma once

#include "engine/text/TextLayout.h"

#include <string>

class TextPicture {
public:
    TextPicture(int width, int height, engine::Color background);

    /// One unit is one pixel; the picture's lower left corner is the origin.
    void Add(const std::vector<engine::GlyphQuad>& quads,
             const engine::GlyphPages& pages = engine::GlyphPages::Shared());
    void AddRect(const engine::Rect& rect, engine::Color color);
    bool Save(const std::string& path) const;

private:
    void Blend(int x, int y, engine::Color color, float coverage);

    int width, height;
    std::vector<engine::Color> pixels; ///< bottom row first
};
