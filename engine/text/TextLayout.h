/// Computes where the glyphs of a text are drawn, from the text, its style and a box. Calls with unchanged values reuse
/// the last result, and a text in which only a number changes causes no allocations. Only for the main thread.
///
///     layout.SetText("Combo <color=#FFCC00>128</color>");
///     layout.SetStyle(style);
///     for (const GlyphQuad& quad : layout.Place(box, pixelsPerUnit)) ...
#pragma once

#include "engine/text/GlyphPages.h"
#include "engine/text/Markup.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class HorizontalAlign { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };
enum class TextOverflow { Show, Shorten }; ///< Shorten: cuts off what exceeds the box, and adds three dots

/// Lengths are in the units of the box, and so is the size.
struct TextStyle {
    Font* font = nullptr; ///< null for the text font
    float size = 32;
    Color color;
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;
    float lineSpacing = 1;
    bool wrap = true;
    TextOverflow overflow = TextOverflow::Show;

    /// Uses the largest whole size from `smallestSize` to `largestSize` at which the text fits into the box.
    bool bestFit = false;
    float smallestSize = 10;
    float largestSize = 40;

    float outline = 0;
    Color outlineColor{0, 0, 0, 1};

    Vec2 shadow; ///< offset; there is no shadow if this is (0, 0) and the softness is 0
    float shadowSoftness = 0;
    Color shadowColor{0, 0, 0, 0.5f};

    bool operator==(const TextStyle&) const = default;
};

struct GlyphQuad {
    Rect place;   ///< in the box's coordinates, y up
    Rect texture; ///< as in PagedGlyph
    int page = 0;
    Color color;
};

class TextLayout {
public:
    static constexpr int All = -1;

    explicit TextLayout(GlyphPages& pages = GlyphPages::Shared()) : pages(&pages) {}

    /// Sets the text: UTF-8 with colour tags. Damaged bytes are shown as replacement characters.
    void SetText(std::string_view text);
    void SetStyle(const TextStyle& style);
    /// Shows only the first characters, at their positions in the whole text. Tags aren't counted.
    void SetRevealed(int characters);

    const std::string& Text() const { return text; }
    const TextStyle& Style() const { return style; }
    /// Returns the number of characters, including blanks and line breaks, without tags and invisible characters.
    int Characters();

    /// Both use `style.size`, even with best fit. The width is that of the longest line without wrapping.
    float PreferredWidth();
    float PreferredHeight(float width);

    /// Returns the glyphs to draw, the rearmost first. The result is valid until the next call. Glyphs are sharp if the
    /// origin of the box's coordinates lies on a whole pixel. `pixelsPerUnit` is the scale of the canvas without short
    /// animations, because all glyphs are drawn anew for each new size.
    const std::vector<GlyphQuad>& Place(const Rect& box, float pixelsPerUnit);
    /// Returns the area of the characters from `first` up to `end`, one rectangle for each line. If `first` equals
    /// `end`, returns a rectangle without width at the position where the next letter would begin. Only valid after
    /// Place.
    std::vector<Rect> AreasOf(int first, int end) const;
    /// Returns the position between two characters that is nearest to a point, in the nearest line. Only valid after
    /// Place.
    int PlaceAt(Vec2 point) const;
    /// Returns the font size that the last Place used. It differs from the style's only with best fit.
    float PlacedSize() const { return placedSize; }

private:
    struct Line {
        int first = 0, end = 0; ///< indices of letters
        float width = 0;        ///< in ems
        bool shortened = false;
    };
    struct Placement {
        Rect box;
        float pixelsPerUnit = 0;
        unsigned generation = 0, language = 0;
        bool operator==(const Placement&) const = default;
    };
    enum class Layer { Shadow, Outline, Face };

    void ReadText();
    void BreakLines(float width);
    float WidestLine() const;
    float Height(float size) const;
    bool Fits(const Rect& box, float size);
    float FittingSize(const Rect& box);
    void ShortenLines(const Rect& box, float size);
    void ShortenLine(Line& line, float width);
    Color ColorOf(const MarkedLetter& letter, Layer layer) const;
    Vec2 StartOf(size_t line) const;
    void PlaceLayer(Layer layer);
    void PlaceLine(const Line& line, Vec2 pen, Layer layer, GlyphLook look);
    void PlaceGlyph(const FontGlyph& glyph, Vec2 pen, GlyphLook look, Color color);
    Font& UsedFont() const { return style.font ? *style.font : FindFont(""); }

    GlyphPages* pages;
    std::string text;
    TextStyle style;
    int revealed = All;

    std::vector<MarkedLetter> letters;
    std::vector<FontGlyph> glyphs; ///< one for each letter
    std::vector<MarkupColor> colors;
    std::vector<Line> lines;
    std::vector<GlyphQuad> quads;

    Placement placement;
    float placedSize = 0;
    unsigned readLanguage = 0;
    bool isRead = false, isPlaced = false, wordBroken = false;
};

} // namespace engine
