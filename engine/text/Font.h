/// A typeface as texts see it: one name, and a chain of font files that together hold the letters of all our languages.
/// Main thread only. Measures are in ems, so one measure serves every size.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

/// Where a letter's shape comes from.
struct FontGlyph {
    static constexpr int MissingFace = 15; ///< no file has it: a box is drawn

    uint32_t index = 0; ///< in the font file
    uint8_t face = 0;   ///< which file of the chain
    float advance = 0;
};

/// What a glyph looks like in pixels.
struct GlyphLook {
    static constexpr float MostOutline = 63, MostSoftness = 31;

    int size = 0;      ///< pixels to an em
    float outline = 0; ///< how far the shape grows on every side
    int softness = 0;  ///< radius of the blur
    float shiftX = 0;  ///< part of a pixel to the right, for even gaps between small letters
};

/// Coverage of one glyph, top row first. `left` and `top` lead from the pen on the base line to the first pixel's
/// corner.
struct GlyphImage {
    int width = 0, height = 0;
    int left = 0, top = 0;
    std::vector<uint8_t> coverage;
};

class Font {
public:
    struct File {
        std::string path;
        int index = 0;        ///< in a collection
        float growth = 0;     ///< ems by which strokes thicken on every side, with round corners
        std::string language; ///< goes first for Han characters while this is the font language
    };

    static constexpr float LineHeight = 1.25f;
    static constexpr float CapitalHeight = 0.73f;
    static constexpr int LargestSize = 256; ///< pixels; bigger letters are drawn from this size

    Font(std::string name, std::vector<File> files);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    const std::string& Name() const { return name; }
    int Number() const { return number; } ///< tells the fonts of one process apart

    FontGlyph Find(char32_t letter);
    /// An empty image for blanks and for glyphs that the file holds damaged.
    void Draw(const FontGlyph& glyph, const GlyphLook& look, GlyphImage& image);

private:
    struct Face;

    Face* Open(size_t place);
    FontGlyph Search(char32_t letter);
    bool SearchIn(size_t place, char32_t letter, FontGlyph& glyph);
    void DrawOutline(Face& face, uint32_t index, const GlyphLook& look, GlyphImage& image);

    std::string name;
    int number;
    std::vector<std::unique_ptr<Face>> faces;
    std::array<FontGlyph, 128> ascii;
    std::unordered_map<char32_t, FontGlyph> others;
    unsigned languageVersion = 0;
};

/// The font for a resource name. Names that we have no face of their own for get the text face.
Font& FindFont(std::string_view name);

/// The code of the player's language: Chinese texts want other shapes for some characters than Japanese ones.
/// Layouts notice it at their next use.
void SetFontLanguage(std::string_view code);
/// Another number after each change: shapes found before may differ.
unsigned FontLanguageVersion();

} // namespace engine
