#include "engine/ui/Label.h"

#include "engine/object/Describe.h"

#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE_ENUM(HorizontalAlign, Left, Center, Right)
DESCRIBE_ENUM(VerticalAlign, Top, Middle, Bottom)

DESCRIBE(TextElement)
{
    BASES(Graphic, ILayoutContent)
    FIELDS(text, font, size, horizontal, vertical, lineSpacing, wrap, shorten, bestFit, smallestSize, largestSize)
    FIELDS(outline, outlineColor, shadow, shadowSoftness, shadowColor)
    CALLABLE(SetText, SetFont, SetRevealed)
}
DESCRIBE(Label)
{
    OPEN_CLASS()
    BASES(TextElement)
}
DESCRIBE(RichLabel) { BASES(TextElement) }

void TextElement::SetText(std::string_view value)
{
    if (value == text)
        return;
    text.assign(value);
    GetTransform().ContentChanged(Transform::Change::Size);
}

void TextElement::SetRevealed(int characters)
{
    if (characters == revealed)
        return;
    revealed = characters;
    GetTransform().ContentChanged(Transform::Change::Size);
}

int TextElement::Characters() { return Layout().Characters(); }

TextStyle TextElement::Style() const
{
    if (!foundFont || foundName != font) {
        foundFont = &FindFont(font);
        foundName = font;
    }
    TextStyle style;
    style.font = foundFont;
    style.size = size;
    style.horizontal = horizontal;
    style.vertical = vertical;
    style.lineSpacing = lineSpacing;
    style.wrap = wrap;
    style.overflow = shorten ? TextOverflow::Shorten : TextOverflow::Show;
    style.bestFit = bestFit;
    style.smallestSize = smallestSize;
    style.largestSize = largestSize;
    style.outline = outline;
    style.outlineColor = outlineColor;
    style.shadow = shadow;
    style.shadowSoftness = shadowSoftness;
    style.shadowColor = shadowColor;
    return style;
}

TextLayout& TextElement::Layout() const
{
    layout.SetText(text);
    layout.SetStyle(Style());
    layout.SetRevealed(revealed);
    return layout;
}

float TextElement::PreferredWidth() const { return Layout().PreferredWidth(); }

float TextElement::PreferredHeight() const { return Layout().PreferredHeight(GetTransform().Size().x); }

float TextElement::ContentSize(int axis) const { return axis == 0 ? PreferredWidth() : PreferredHeight(); }

/// The width of the caret, as a fraction of the font size.
constexpr float CaretWidth = 0.07f;

/// Returns how far a text from `low` to `high` must be moved so that `place` can be seen. If the text is longer than
/// its room, `place` comes into the middle, as far as the ends of the text allow. If it fits, returns 0.
static float WayIntoRoom(float low, float high, float place, float roomLow, float roomHigh)
{
    const bool fits = high - low <= roomHigh - roomLow;
    return fits ? 0 : std::clamp((roomLow + roomHigh) / 2 - place, roomHigh - high, roomLow - low);
}

Vec2 TextElement::ScrollToCaret(const Rect& box) const
{
    const int end = layout.Characters();
    const std::vector<Rect> first = layout.AreasOf(0, 0), last = layout.AreasOf(end, end),
                            place = layout.AreasOf(caret->place, caret->place);
    if (first.empty() || last.empty() || place.empty())
        return {};
    const float right = last[0].x + CaretWidth * layout.PlacedSize();
    return {wrap ? 0 : WayIntoRoom(first[0].x, right, place[0].x, box.x, box.Right()),
            WayIntoRoom(last[0].y, first[0].Top(), place[0].Center().y, box.y, box.Top())};
}

int TextElement::PlaceAt(Vec2 point) const
{
    return layout.PlaceAt(caret ? point - ScrollToCaret(GetTransform().LocalRect()) : point);
}

void TextElement::DrawCaret(Painter& painter, const Affine& toWorld) const
{
    const auto [first, end] = std::minmax(caret->place, caret->anchor);
    DrawStyle selected = painter.style;
    selected.color = caret->selection.WithAlpha(caret->selection.a * painter.style.color.a);
    if (first < end)
        for (const Rect& part : layout.AreasOf(first, end))
            painter.list.AddRect(selected, toWorld, part);
    if (caret->isShown)
        for (Rect place : layout.AreasOf(caret->place, caret->place)) {
            place.width = CaretWidth * layout.PlacedSize();
            painter.list.AddRect(painter.style, toWorld, place);
        }
}

/// Returns the scale for which the pictures of the letters are made. They are only sharp, and without traces of their
/// neighbours on the page, if they are drawn in their own size. While the scale of the text changes, the pictures stay
/// the same.
float TextElement::ScaleOfLetters(float scale)
{
    const float before = std::exchange(drawnScale, scale);
    if (before == scale)
        restingScale = scale;
    return before == 0 ? scale : restingScale > 0 ? restingScale : 1;
}

void TextElement::Draw(Painter& painter)
{
    const Transform& transform = GetTransform();
    Affine toWorld = transform.ToWorld();
    // Letters are sharp if they begin on whole pixels. A moving text isn't placed on them, because it would tremble.
    bool rests = std::exchange(drawnVersion, transform.Version()) == transform.Version();
    if (rests && painter.onPixels && toWorld.b == 0 && toWorld.c == 0) {
        toWorld.tx = std::round(toWorld.tx);
        toWorld.ty = std::round(toWorld.ty);
    }
    // Letters with a colour of their own, such as outlines and marked words, only take the transparency of the label's
    // colour.
    DrawStyle marked = painter.style;
    marked.color = Color{}.WithAlpha(painter.style.color.a);
    const float scale = ScaleOfLetters(std::hypot(toWorld.a, toWorld.b) / painter.unitSize);
    const std::span<const GlyphQuad> glyphs = Layout().Place(transform.LocalRect(), painter.pixelsPerUnit * scale);
    if (caret) {
        const Vec2 way = ScrollToCaret(transform.LocalRect());
        toWorld = toWorld * Affine{.tx = way.x, .ty = way.y};
        DrawCaret(painter, toWorld);
    }
    for (auto first = glyphs.begin(); first != glyphs.end();) {
        const bool isMarked = first->color != Color{};
        const auto end = std::find_if(first, glyphs.end(),
                                      [&](const GlyphQuad& glyph) { return (glyph.color != Color{}) != isMarked; });
        painter.list.AddGlyphs(isMarked ? marked : painter.style, toWorld, {first, end});
        first = end;
    }
}

} // namespace engine
