/*
 * Finds the glyph of a letter in a chain of font files and draws it as an image of coverage bytes.
 * Find gives a glyph from its caches or lets Search ask the files in order, which Open loads on
 * demand. Draw then takes the outline from that file, thickens it with Grow if needed, fills it
 * with Render and finally blurs it. All fonts share one FreeType library, one stroker and one
 * current language, whose version tells each font when its cached letters are outdated.
 */
#include "engine/text/Font.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>
#include <ft2build.h>
#include <utility>

#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace engine {

namespace {

// If the start fails, the stroker stays null. Open checks for that, so no file is opened and
// letters get the sign for missing ones.
struct Library {
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;

    Library()
    {
        if (FT_Init_FreeType(&library) || FT_Stroker_New(library, &stroker))
            LogError("No text can be drawn: the font library does not start");
    }
};

Library& Shared()
{
    static Library library; // has no destructor, because fonts may be destroyed after it
    return library;
}

struct Language {
    std::string code = "en";
    unsigned version = 0;
};

Language& CurrentLanguage()
{
    static Language language;
    return language;
}

bool IsHan(char32_t c)
{
    return (c >= 0x3400 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0x20000 && c <= 0x3FFFF);
}

int NextFontNumber()
{
    static int count = 0;
    return count++;
}

/// A copy of an outline, because the library reuses that of its glyph slot.
struct Outline {
    FT_Outline data{};

    ~Outline()
    {
        // The points are null until Grow has allocated the outline, so an unused one needs no
        // release.
        if (data.points)
            FT_Outline_Done(Shared().library, &data);
    }
};

/// Extends a shape on every side, with round corners.
bool Grow(const FT_Outline& source, FT_Pos radius, Outline& result)
{
    // The stroker is shared by all glyphs. Setting it also discards the borders of the glyph
    // before.
    FT_Stroker stroker = Shared().stroker;
    FT_Stroker_Set(stroker, radius, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Which border is the outer one depends on the direction in which the font draws its contours.
    FT_StrokerBorder border = FT_Outline_GetOutsideBorder(const_cast<FT_Outline*>(&source));
    FT_UInt points = 0, contours = 0;
    if (FT_Stroker_ParseOutline(stroker, const_cast<FT_Outline*>(&source), false) ||
        FT_Stroker_GetBorderCounts(stroker, border, &points, &contours) || points > 0x7FFF || contours > 0x7FFF ||
        FT_Outline_New(Shared().library, points, int(contours), &result.data))
        return false;
    // The new outline counts all its allocated points as used, but the export appends after the
    // used ones. Without this reset it would write past the end of the arrays.
    result.data.n_points = 0;
    result.data.n_contours = 0;
    FT_Stroker_ExportBorder(stroker, border, &result.data);
    // Else its memory would never be freed.
    result.data.flags = (source.flags & ~FT_OUTLINE_EVEN_ODD_FILL) | FT_OUTLINE_OWNER;
    return true;
}

void Render(FT_Outline& outline, GlyphImage& image)
{
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    // Outline coordinates are in 64ths of a pixel. Left and bottom are rounded down, right and top
    // up, so that partly covered pixels are included: from -10 to 130 gives -1 to 3, which is 4
    // pixels.
    int left = int(box.xMin >> 6), bottom = int(box.yMin >> 6);
    int right = int((box.xMax + 63) >> 6), top = int((box.yMax + 63) >> 6);
    constexpr int limit = 4 * Font::LargestSize; // damaged fonts may have points anywhere
    if (right <= left || top <= bottom || right - left > limit || top - bottom > limit)
        return;

    image.width = right - left;
    image.height = top - bottom;
    image.left = left;
    image.top = top;
    image.coverage.assign(size_t(image.width) * image.height, 0);

    // The bitmap's origin is its lower left corner, so the outline is moved there. The offsets
    // stored in the image keep its real position.
    FT_Outline_Translate(&outline, -left * 64, -bottom * 64);
    FT_Bitmap bitmap{};
    bitmap.width = unsigned(image.width);
    bitmap.rows = unsigned(image.height);
    bitmap.pitch = image.width;
    bitmap.buffer = image.coverage.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    if (FT_Outline_Get_Bitmap(Shared().library, &outline, &bitmap))
        image = {};
}

/// Replaces each value of a row or column by the mean of the values around it. Two passes in each direction look like a
/// soft shadow.
void BlurLine(uint8_t* first, int count, int step, int radius, std::vector<uint8_t>& line)
{
    line.resize(size_t(count));
    for (int i = 0; i < count; i++)
        line[i] = first[i * step];
    // The sum slides along the line: the value ahead enters before the mean is stored, and the
    // value behind leaves after it. Values outside the line count as 0. With radius 1, the values
    // 0 0 90 0 0 become 0 30 30 30 0. Reading from the copy is necessary because the row itself is
    // overwritten on the way.
    int sum = 0, width = 2 * radius + 1;
    for (int i = 0; i < std::min(radius, count); i++)
        sum += line[i];
    for (int i = 0; i < count; i++) {
        sum += i + radius < count ? line[i + radius] : 0;
        first[i * step] = uint8_t(sum / width);
        sum -= i >= radius ? line[i - radius] : 0;
    }
}

void Blur(GlyphImage& image, int radius)
{
    // Each of the two passes spreads the shape by one radius, so this margin keeps the shadow from
    // being cut off. A radius of 3 adds 6 pixels on every side.
    int border = 2 * radius;
    GlyphImage wide{image.width + 2 * border, image.height + 2 * border, image.left - border, image.top + border, {}};
    wide.coverage.resize(size_t(wide.width) * wide.height);
    for (int y = 0; y < image.height; y++)
        std::copy_n(&image.coverage[size_t(y) * image.width], image.width,
                    &wide.coverage[size_t(y + border) * wide.width + border]);

    std::vector<uint8_t> line;
    for (int pass = 0; pass < 2; pass++) {
        for (int y = 0; y < wide.height; y++)
            BlurLine(&wide.coverage[size_t(y) * wide.width], wide.width, 1, radius, line);
        for (int x = 0; x < wide.width; x++)
            BlurLine(&wide.coverage[x], wide.height, wide.width, radius, line);
    }
    image = std::move(wide);
}

/// Draws the sign for a letter that no font has: an upright frame.
void DrawMissing(const GlyphLook& look, GlyphImage& image)
{
    // The frame grows outward and inward like a real outline, so its stroke gains twice the
    // extension. For size 32 and outline 2, the stroke is 2 + 4 = 6, the image 20 x 27, and its
    // lower edge 2 pixels below the base line.
    int grown = int(std::lround(look.outline)), stroke = std::max(1, look.size / 16) + 2 * grown;
    image.width = std::max(4, look.size / 2) + 2 * grown;
    image.height = std::max(5, int(float(look.size) * Font::CapitalHeight)) + 2 * grown;
    image.left = std::max(1, look.size / 20) - grown;
    image.top = image.height - grown;
    image.coverage.assign(size_t(image.width) * image.height, 0);
    for (int y = 0; y < image.height; y++)
        for (int x = 0; x < image.width; x++)
            if (std::min({x, y, image.width - 1 - x, image.height - 1 - y}) < stroke)
                image.coverage[size_t(y) * image.width + x] = 255;
}

} // namespace

struct Font::Face {
    File file;
    FT_Face face = nullptr;
    bool tried = false;

    ~Face()
    {
        if (face)
            FT_Done_Face(face);
    }
};

Font::Font(std::string name, std::vector<File> files) : name(std::move(name)), number(NextFontNumber())
{
    for (File& file : files) {
        // Index 15 means that no file has the letter, so at most 15 files fit in the chain and
        // further ones are dropped.
        if (faces.size() == FontGlyph::MissingFace)
            break;
        faces.push_back(std::make_unique<Face>());
        faces.back()->file = std::move(file);
    }
    // These letters are not Han characters, so their result doesn't depend on the language and is
    // never searched again.
    for (char32_t letter = 0; letter < ascii.size(); letter++)
        ascii[letter] = Search(letter);
}

Font::~Font() = default;

FontGlyph Font::Find(char32_t letter)
{
    if (letter < ascii.size())
        return ascii[letter];
    // Han characters may come from another file after a change of language. The whole cache is
    // dropped, and letters are searched again when they are needed. Missing letters are cached
    // too.
    if (languageVersion != CurrentLanguage().version) {
        languageVersion = CurrentLanguage().version;
        others.clear();
    }
    auto [place, isNew] = others.try_emplace(letter);
    if (isNew)
        place->second = Search(letter);
    return place->second;
}

/// Opens a font file when the first letter needs it, because the files of the largest scripts take tens of megabytes.
/// Returns null if the file can't be used.
Font::Face* Font::Open(size_t place)
{
    Face& face = *faces[place];
    if (!face.tried) {
        // Set before the attempt, so that an unusable file is tried and reported only once.
        face.tried = true;
        const char* path = face.file.path.c_str();
        if (!Shared().stroker || FT_New_Face(Shared().library, path, face.file.index, &face.face)) {
            face.face = nullptr;
            // SearchIn divides by the units per em, so a font with 0 units must not pass.
            LogWarning("Font {}: cannot read {}", name, path);
        } else if (!FT_IS_SCALABLE(face.face) || face.face->units_per_EM == 0) {
            FT_Done_Face(std::exchange(face.face, nullptr));
            LogWarning("Font {}: {} has no outlines", name, path);
        }
    }
    return face.face ? &face : nullptr;
}

// Changes `glyph` only on success, so that the search can go on with the next file.
bool Font::SearchIn(size_t place, char32_t letter, FontGlyph& glyph)
{
    Face* face = Open(place);
    FT_UInt index = face ? FT_Get_Char_Index(face->face, letter) : 0;
    if (index == 0 || FT_Load_Glyph(face->face, index, FT_LOAD_NO_SCALE))
        return false;
    // Without scaling, the advance is in font units: 600 of 1000 units per em give 0.6 ems.
    float advance = float(face->face->glyph->metrics.horiAdvance) / float(face->face->units_per_EM);
    if (!(advance >= 0 && advance <= 4))
        return false;
    // Thickened letters need more room, but marks without an advance must stay at 0, or they would
    // move the pen.
    glyph = {index, uint8_t(place), advance == 0 ? 0 : advance + face->file.growth};
    return true;
}

FontGlyph Font::Search(char32_t letter)
{
    FontGlyph glyph;
    // Han characters are first searched in the files of the current language. If these lack the
    // letter, the normal order of the chain applies, whatever the language.
    if (IsHan(letter))
        for (size_t i = 0; i < faces.size(); i++)
            if (faces[i]->file.language == CurrentLanguage().code && SearchIn(i, letter, glyph))
                return glyph;
    for (size_t i = 0; i < faces.size(); i++)
        if (SearchIn(i, letter, glyph))
            return glyph;
    return {0, FontGlyph::MissingFace, 0.6f};
}

void Font::Draw(const FontGlyph& glyph, const GlyphLook& look, GlyphImage& image)
{
    image = {};
    if (look.size <= 0 || look.size > LargestSize)
        return;
    if (glyph.face == FontGlyph::MissingFace)
        DrawMissing(look, image);
    else if (glyph.face < faces.size() && Open(glyph.face))
        DrawOutline(*faces[glyph.face], glyph.index, look, image);
    // The sign for missing letters is blurred as well, but blanks have no pixels and stay empty.
    if (look.softness > 0 && !image.coverage.empty())
        Blur(image, look.softness);
}

void Font::DrawOutline(Face& face, uint32_t index, const GlyphLook& look, GlyphImage& image)
{
    // Without hinting, shapes keep their proportions at every size and fit the advance, which is
    // measured in ems.
    constexpr int load = FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP;
    if (FT_Set_Pixel_Sizes(face.face, 0, unsigned(look.size)) || FT_Load_Glyph(face.face, index, load) ||
        face.face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || face.face->glyph->outline.n_points == 0)
        return;
    FT_Outline* outline = &face.face->glyph->outline;
    float growth = face.file.growth * float(look.size);
    // The advance was lengthened by one growth, so half of it on the left keeps the glyph
    // centered. A growth of 4 pixels shifts it by 2.
    FT_Outline_Translate(outline, FT_Pos((look.shiftX + growth / 2) * 64), 0);

    Outline grown;
    float radius = (growth + look.outline) * 64;
    // Growth and outline are added up and applied in one step. A radius below a 64th of a pixel is
    // skipped, and if growing fails, the plain shape is drawn.
    if (radius >= 1 && Grow(*outline, FT_Pos(radius), grown))
        outline = &grown.data;
    Render(*outline, image);
}

void SetFontLanguage(std::string_view code)
{
    Language& language = CurrentLanguage();
    // Setting the same language again keeps the version, and with it the cached letters of all
    // fonts.
    if (language.code == code)
        return;
    language.code = code;
    language.version++;
}

unsigned FontLanguageVersion() { return CurrentLanguage().version; }

} // namespace engine
