/// A typeface: one name, and a chain of font files that together contain the letters of all our languages. Only for the
/// main thread. Lengths are in ems, so that they are valid for every size.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

/// The glyph of a letter: which font file has it, and where.
struct FontGlyph {
    static constexpr int MissingFace = 15; ///< no file has the letter: a box is drawn

    uint32_t index = 0; ///< in the font file
    uint8_t face = 0;   ///< index of the file in the chain
    float advance = 0;
};

/// How a glyph is drawn, in pixels.
struct GlyphLook {
    static constexpr float MostOutline = 63, MostSoftness = 31;

    int size = 0;      ///< pixels per em
    float outline = 0; ///< how far the shape is extended on every side
    int softness = 0;  ///< radius of the blur
    float shiftX = 0;  ///< a fraction of a pixel to the right, for even gaps between small letters
};

/// The coverage of a glyph's pixels, top row first. `left` and `top` are the offsets from the pen position on the base
/// line to the top left corner of the image.
struct GlyphImage {
    int width = 0, height = 0;
    int left = 0, top = 0;
    std::vector<uint8_t> coverage;
};

class Font {
public:
    struct File {
        std::string path;
        int index = 0;        ///< in a collection file
        float growth = 0;     ///< ems by which strokes are thickened on every side, with round corners
        std::string language; ///< if this is the font language, Han characters are searched in this file first
    };

    static constexpr float LineHeight = 1.25f;
    static constexpr float CapitalHeight = 0.73f;
    static constexpr int LargestSize = 256; ///< in pixels; larger letters are scaled up from this size

    Font(std::string name, std::vector<File> files);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    const std::string& Name() const { return name; }
    int Number() const { return number; } ///< different for each font of the process

    FontGlyph Find(char32_t letter);
    /// Draws the glyph into `image`. The image is empty for blanks and for damaged glyphs.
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

/// Returns the font for a resource name, or the text font if there is none of this name.
Font& FindFont(std::string_view name);

/// Sets the language of the player, because Chinese and Japanese texts need different shapes for some characters.
/// Existing layouts apply it when they are next used.
void SetFontLanguage(std::string_view code);
/// Changes with the font language. Glyphs that were found before may then be wrong.
unsigned FontLanguageVersion();

} // namespace engine
