/// Turns a text, its style and a box into placed glyphs. Asking again for the same costs nothing, and a text that only
/// changes its number allocates nothing. Main thread only.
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
enum class TextOverflow { Show, Shorten }; ///< Shorten: cut what leaves the box and end with three dots

/// Lengths are in units of the box, as the size is.
struct TextStyle {
    Font* font = nullptr; ///< none: the text face
    float size = 32;
    Color color;
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;
    float lineSpacing = 1;
    bool wrap = true;
    TextOverflow overflow = TextOverflow::Show;

    bool bestFit = false; ///< takes the largest whole size between the two at which all fits the box
    float smallestSize = 10;
    float largestSize = 40;

    float outline = 0;
    Color outlineColor{0, 0, 0, 1};

    Vec2 shadow; ///< distance; (0, 0) without softness: no shadow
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

    /// UTF-8 with colour tags. Broken bytes show as replacement characters.
    void SetText(std::string_view text);
    void SetStyle(const TextStyle& style);
    /// Shows only the first characters, where they stand in the whole text. Tags do not count.
    void SetRevealed(int characters);

    const std::string& Text() const { return text; }
    const TextStyle& Style() const { return style; }
    /// Characters that can be seen or are blanks or line breaks, without tags.
    int Characters();

    /// At `style.size`, not at the best fit. The width is that of the longest line when nothing wraps.
    float PreferredWidth();
    float PreferredHeight(float width);

    /// The glyphs to draw, rearmost first; good until the next call. They are sharp when the origin of the box's
    /// coordinates falls on a whole pixel. `pixelsPerUnit` is the scale of the canvas at rest, without short
    /// animations: each new size has its glyphs drawn anew.
    const std::vector<GlyphQuad>& Place(const Rect& box, float pixelsPerUnit);
    /// After Place: the room of the characters from `first` on, a rectangle for each line. One without width, where the
    /// next letter would stand, when there are none.
    std::vector<Rect> RoomOf(int first, int end) const;
    /// After Place: the place between two characters that is nearest to a point, in its line.
    int PlaceAt(Vec2 point) const;
    /// The size that the last Place took; differs from the style's only with best fit.
    float PlacedSize() const { return placedSize; }

private:
    struct Line {
        int first = 0, end = 0; ///< letters
        float width = 0;        ///< ems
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
