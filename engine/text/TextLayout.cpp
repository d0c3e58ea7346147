/*
 * Turns text into quads in stages: markup becomes letters with one glyph each, letters become
 * lines measured in ems, and lines become quads in the units of the box. The setters only mark
 * stages as outdated, and the next query or Place redoes them. Because lines are measured in ems,
 * the same glyph advances serve every size that best fit tries. The list of lines is shared by all
 * measurements and overwritten by each, so Place breaks the text again at its final size before it
 * shortens or balances the lines and places them.
 */
#include "engine/text/TextLayout.h"

#include "engine/base/Numbers.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/TagColors.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>

namespace engine {

namespace {

constexpr float endless = std::numeric_limits<float>::infinity();
constexpr float tolerance = 0.001f; // so that a text fits into a box of exactly its width
constexpr char32_t dots = U'…';

} // namespace

void TextLayout::SetText(std::string_view newText)
{
    if (newText == text)
        return;
    text.assign(newText);
    isRead = isPlaced = false;
}

void TextLayout::SetStyle(const TextStyle& newStyle)
{
    if (newStyle == style)
        return;
    // Glyphs depend on the font but not on size or colours, so other changes keep them. The fonts
    // must be compared before the style is overwritten.
    isRead = isRead && newStyle.font == style.font;
    isPlaced = false;
    style = newStyle;
}

void TextLayout::SetRevealed(int characters)
{
    if (characters == revealed)
        return;
    revealed = characters;
    isPlaced = false;
}

int TextLayout::Characters()
{
    ReadText();
    return int(letters.size());
}

void TextLayout::ReadText()
{
    // A new font language outdates the glyphs even if text and style are the same.
    if (isRead && readLanguage == FontLanguageVersion())
        return;
    ReadMarkup(text, letters, colors);
    for (MarkupColor& mark : colors)
        if (mark.color)
            mark.color = DrawnColor(*mark.color);
    Font& font = UsedFont();
    glyphs.resize(letters.size());
    // A line feed gets an empty glyph so that `glyphs` and `letters` keep the same indices. A tab
    // gets the glyph of a blank.
    for (size_t i = 0; i < letters.size(); i++)
        glyphs[i] = letters[i].code == '\n' ? FontGlyph{} : font.Find(letters[i].code == '\t' ? U' ' : letters[i].code);
    readLanguage = FontLanguageVersion();
    isRead = true;
}

float TextLayout::PreferredWidth()
{
    ReadText();
    BreakLines(endless);
    return WidestLine() * style.size;
}

float TextLayout::PreferredHeight(float width)
{
    ReadText();
    BreakLines(style.wrap ? width / style.size : endless);
    return Height(style.size);
}

float TextLayout::WidestLine() const
{
    float widest = 0;
    for (const Line& line : lines)
        widest = std::max(widest, line.width);
    return widest;
}

float TextLayout::Height(float size) const
{
    // Only the lines after the first are scaled by the spacing: three lines at spacing 1.5 take 1
    // + 2 * 1.5 = 4 line heights.
    return size * Font::LineHeight * (1 + float(lines.size() - 1) * style.lineSpacing);
}

/// Splits the text into `lines` of at most `width` ems. Breaks a word only if it is longer than a line. Blanks at a
/// line break aren't counted.
void TextLayout::BreakLines(float width)
{
    lines.clear();
    wordBroken = false;
    const int count = int(letters.size());
    const bool isJapanese = std::ranges::any_of(letters, &IsKana, &MarkedLetter::code);
    Line line, chance; // the current line, and the part of it up to the last place where it may end
    float pen = 0;
    auto next = [&](const Line& finished, int first) {
        lines.push_back(finished);
        line = chance = {first, first};
        pen = 0;
    };
    for (int i = 0; i < count; i++) {
        char32_t letter = letters[i].code;
        if (letter == '\n') {
            line.width = pen;
            next(line, i + 1);
            continue;
        }
        // `line` doesn't contain the current letter yet, so the copy ends right before it.
        if (i > line.first && MayBreak(letters[i - 1].code, letter) &&
            !(isJapanese && IsInJapaneseWord(i > 1 ? letters[i - 2].code : 0, letters[i - 1].code, letter)))
            chance = line;
        pen += glyphs[i].advance;
        // Blanks may hang over the edge. A line takes at least one letter however narrow it is,
        // otherwise the loop would never advance.
        if (!IsBlank(letter) && pen > width + tolerance && i > line.first) {
            bool hasChance = chance.end > chance.first;
            wordBroken = wordBroken || !hasChance;
            Line finished = hasChance ? chance : line;
            next(finished, finished.end);
            // Reads the letters after the break again for the new line. With width 5 and advances
            // of 1, "ab cdef" overflows at "e"; the line ends after the blank with width 2, and
            // reading resumes at "c".
            i = finished.end - 1;
            continue;
        }
        line.end = i + 1;
        line.width = IsBlank(letter) ? line.width : pen;
    }
    // The last line is added even without letters, so `lines` is never empty. Height and
    // ShortenLines rely on this.
    line.width = pen;
    lines.push_back(line);
}

/// Returns nearly the smallest width for which `serves` is true.
static float NarrowestWidth(float width, const std::function<bool(float)>& serves)
{
    // Bisects between a width that fails and one that serves. After eight halvings they are 1/256
    // of the first width apart. The result has passed the test, provided that the first width
    // would.
    float tooNarrow = 0;
    for (int i = 0; i < 8; i++) {
        const float middle = (width + tooNarrow) / 2;
        (serves(middle) ? width : tooNarrow) = middle;
    }
    return width;
}

bool TextLayout::Fits(const Rect& box, float size)
{
    // Dividing by the size gives the width in ems. A size at which a word would be broken doesn't
    // fit, so best fit prefers smaller letters.
    BreakLines(style.wrap ? box.width / size : endless);
    return !wordBroken && WidestLine() <= box.width / size + tolerance && Height(size) <= box.height + tolerance;
}

float TextLayout::FittingSize(const Rect& box)
{
    auto whole = [](float size) { return std::clamp(ToInt(size), 0, 10'000); };
    // Bisects whole sizes: `fitting` is the best so far and `tooLarge` is excluded. For 10 to 40
    // it starts with 10 and 41 and tries 25 first. The smallest size is never tested, so it is
    // used even if the text exceeds the box.
    int fitting = whole(std::ceil(style.smallestSize)), tooLarge = whole(std::floor(style.largestSize)) + 1;
    while (tooLarge - fitting > 1) {
        int middle = (fitting + tooLarge) / 2;
        (Fits(box, float(middle)) ? fitting : tooLarge) = middle;
    }
    return float(std::max(fitting, 1));
}

void TextLayout::ShortenLines(const Rect& box, float size)
{
    // Counts the lines that fit below the first. If the box is 3.2 line heights high and the
    // spacing is 1, this is 2.2, which gives room for 3 lines. The limit keeps the conversion to
    // an integer defined when a tiny spacing makes the quotient huge.
    float further = (box.height / size / Font::LineHeight - 1) / style.lineSpacing + tolerance;
    size_t room = further > 0 ? size_t(std::min(further, 1e6f)) + 1 : 1;
    if (lines.size() > room) {
        lines.resize(room);
        lines.back().shortened = true;
    }
    for (Line& line : lines)
        if (line.shortened || line.width > box.width / size + tolerance)
            ShortenLine(line, box.width / size);
}

void TextLayout::ShortenLine(Line& line, float width)
{
    line.shortened = true;
    float dotsWidth = UsedFont().Find(dots).advance;
    // Measures again with trailing blanks, because the loop below subtracts the advance of each
    // letter it removes, blanks included.
    line.width = 0;
    for (int i = line.first; i < line.end; i++)
        line.width += glyphs[i].advance;
    // With width 5 and advances of 1, "ab cdef" loses three letters and becomes "ab c" plus dots.
    // Blanks before the dots go too, and possibly all letters.
    while (line.end > line.first && (line.width + dotsWidth > width || IsBlank(letters[line.end - 1].code)))
        line.width -= glyphs[--line.end].advance;
    line.width += dotsWidth;
}

const std::vector<GlyphQuad>& TextLayout::Place(const Rect& box, float pixelsPerUnit)
{
    // The generation is noted before any glyph is looked up. If it changes during placing, the
    // next call sees a difference and places the text again.
    Placement wanted{box, pixelsPerUnit, pages->Generation(), FontLanguageVersion()};
    if (isPlaced && wanted == placement)
        return quads;
    ReadText();
    placement = wanted;
    isPlaced = true;
    quads.clear();
    placedSize = style.bestFit ? FittingSize(box) : style.size;
    if (!(placedSize > 0 && pixelsPerUnit > 0))
        return quads;

    const float width = style.wrap ? box.width / placedSize : endless;
    BreakLines(width);
    if (style.overflow == TextOverflow::Shorten) {
        ShortenLines(box, placedSize);
    } else if (style.horizontal == HorizontalAlign::Center && style.wrap && lines.size() > 1 && !wordBroken) {
        // Make centred lines about equally long, so that no single word is left for the last line.
        BreakLines(NarrowestWidth(width, [this, count = lines.size()](float narrower) {
            // Each trial overwrites `lines`, so their count is captured beforehand, and the outer
            // BreakLines restores the lines for the width that was chosen.
            BreakLines(narrower);
            return lines.size() == count && !wordBroken;
        }));
    }
    if (style.shadowColor.a > 0 && (style.shadow != Vec2{} || style.shadowSoftness > 0))
        PlaceLayer(Layer::Shadow);
    if (style.outline > 0 && style.outlineColor.a > 0)
        PlaceLayer(Layer::Outline);
    PlaceLayer(Layer::Face);
    return quads;
}

/// Returns where the first letter of the line begins, on the base line.
Vec2 TextLayout::StartOf(size_t line) const
{
    const Rect& box = placement.box;
    // Both rests are negative if the text exceeds the box; centred text then sticks out equally on
    // both sides.
    const float restAbove = box.height - Height(placedSize), restBeside = box.width - lines[line].width * placedSize;
    const float top = box.Top() - restAbove * (style.vertical == VerticalAlign::Top      ? 0
                                               : style.vertical == VerticalAlign::Middle ? 0.5f
                                                                                         : 1);
    const float left = box.x + restBeside * (style.horizontal == HorizontalAlign::Left     ? 0
                                             : style.horizontal == HorizontalAlign::Center ? 0.5f
                                                                                           : 1);
    // Capitals stand in the middle of their line, so that words on buttons look centred.
    const float baseLine = top - placedSize * (Font::LineHeight + Font::CapitalHeight) / 2;
    return {left, baseLine - float(line) * placedSize * Font::LineHeight * style.lineSpacing};
}

std::vector<Rect> TextLayout::AreasOf(int first, int end) const
{
    std::vector<Rect> areas;
    for (size_t i = 0; isPlaced && placedSize > 0 && i < lines.size(); ++i) {
        // The last line reaches one past the final letter, so that the position after the whole
        // text belongs to it.
        const int next = i + 1 < lines.size() ? lines[i + 1].first : int(letters.size()) + 1;
        const int from = std::max(first, lines[i].first), to = std::min(end, next);
        // An empty range at a wrapped break belongs to the line that begins there: with lines from
        // 0 and 6, position 6 is in the second.
        const bool isHere = first == end ? first == from && first < next : from < to;
        if (!isHere)
            continue;
        auto wayTo = [&](int letter) {
            float way = 0;
            for (int k = lines[i].first; k < std::min(letter, int(letters.size())); ++k)
                way += glyphs[size_t(k)].advance * placedSize;
            return way;
        };
        const Vec2 start = StartOf(i);
        const float below = placedSize * (Font::LineHeight - Font::CapitalHeight) / 2;
        areas.push_back(
            {start.x + wayTo(from), start.y - below, wayTo(to) - wayTo(from), placedSize * Font::LineHeight});
    }
    return areas;
}

int TextLayout::PlaceAt(Vec2 point) const
{
    int nearest = All;
    Vec2 least;
    for (int place = 0; isPlaced && place <= int(letters.size()); ++place)
        for (const Rect& area : AreasOf(place, place)) {
            const Vec2 way{std::abs(point.x - area.x), std::abs(point.y - area.Center().y)};
            // Compares the vertical distance first, so a far position in the nearest line beats a
            // close one in another line. Equal distances keep the earlier position.
            if (nearest != All && std::pair(way.y, way.x) >= std::pair(least.y, least.x))
                continue;
            nearest = place;
            least = way;
        }
    return nearest;
}

void TextLayout::PlaceLayer(Layer layer)
{
    float scale = placement.pixelsPerUnit;
    GlyphLook look;
    // Larger letters use the glyph of the largest size, which PlaceGlyph then enlarges.
    look.size = int(std::clamp(std::round(placedSize * scale), 1.0f, float(Font::LargestSize)));
    // Steps of a quarter pixel limit the number of different looks: 1.3 pixels become 1.25. The
    // shadow includes the outline, so it matches the outlined shape.
    if (layer != Layer::Face)
        look.outline = std::clamp(std::round(style.outline * scale * 4) / 4, 0.0f, GlyphLook::MostOutline);
    if (layer == Layer::Shadow)
        look.softness = int(std::clamp(std::round(style.shadowSoftness * scale / 2), 0.0f, GlyphLook::MostSoftness));

    for (size_t i = 0; i < lines.size(); ++i)
        PlaceLine(lines[i], layer == Layer::Shadow ? StartOf(i) + style.shadow : StartOf(i), layer, look);
}

Color TextLayout::ColorOf(const MarkedLetter& letter, Layer layer) const
{
    // Colour tags don't affect shadow and outline, but the label's alpha does, so they fade
    // together with the letters.
    if (layer != Layer::Face) {
        Color color = layer == Layer::Shadow ? style.shadowColor : style.outlineColor;
        return color.WithAlpha(color.a * style.color.a);
    }
    uint16_t place = letter.color;
    // Skips unknown colour names outwards: inside a red tag, an unknown one gives red. This ends
    // because an outer colour has a smaller number than its inner one.
    while (place && !colors[place - 1].color)
        place = colors[place - 1].outer;
    if (!place)
        return style.color;
    Color color = *colors[place - 1].color;
    return color.WithAlpha(color.a * style.color.a);
}

void TextLayout::PlaceLine(const Line& line, Vec2 pen, Layer layer, GlyphLook look)
{
    // `revealed` counts from the start of the text, as the line's indices do. Lines beyond it draw
    // nothing.
    const int end = revealed == All ? line.end : std::min(line.end, revealed);
    for (int i = line.first; i < end; i++) {
        if (!IsBlank(letters[i].code))
            PlaceGlyph(glyphs[i], pen, look, ColorOf(letters[i], layer));
        pen.x += glyphs[i].advance * placedSize;
    }
    // The dots wait until the kept letters of their line are revealed, and take the colour of the
    // last one.
    if (line.shortened && end == line.end)
        PlaceGlyph(UsedFont().Find(dots), pen, look,
                   ColorOf(line.end > line.first ? letters[line.end - 1] : MarkedLetter{}, layer));
}

void TextLayout::PlaceGlyph(const FontGlyph& glyph, Vec2 pen, GlyphLook look, Color color)
{
    // Whole pixels keep edges sharp. Small letters can also begin at quarters of a pixel, because the gaps between them
    // would look uneven otherwise.
    constexpr int smallSize = 32;
    float scale = placement.pixelsPerUnit, steps = look.size <= smallSize ? 4 : 1;
    float enlarged = std::max(1.0f, placedSize * scale / float(Font::LargestSize));
    // For small letters, 10.3 pixels round to 10.25: the quad starts at pixel 10, and the glyph
    // itself is drawn with a shift of 0.25. For large ones the shift is 0.
    float x = std::round(pen.x * scale * steps) / steps, y = std::round(pen.y * scale);
    float wholeX = std::floor(x);
    look.shiftX = x - wholeX;

    const PagedGlyph& paged = pages->Find(UsedFont(), glyph, look);
    if (paged.page < 0)
        return;
    Rect place{(wholeX + paged.place.x * enlarged) / scale, (y + paged.place.y * enlarged) / scale,
               paged.place.width * enlarged / scale, paged.place.height * enlarged / scale};
    quads.push_back({place, paged.texture, paged.page, color});
}

} // namespace engine
