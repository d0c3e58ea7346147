#include "engine/ui/Label.h"

#include "engine/object/Describe.h"

#include <algorithm>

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

void TextElement::Draw(Painter& painter)
{
    const Transform& transform = GetTransform();
    Affine toWorld = transform.ToWorld();
    // Letters are sharp on whole pixels; while they move they would tremble there.
    bool rests = std::exchange(drawnVersion, transform.Version()) == transform.Version();
    if (rests && painter.onPixels && toWorld.b == 0 && toWorld.c == 0) {
        toWorld.tx = std::round(toWorld.tx);
        toWorld.ty = std::round(toWorld.ty);
    }
    // What has a colour of its own, as outlines and marked words do, takes only the transparency of the label's.
    DrawStyle marked = painter.style;
    marked.color = Color{}.WithAlpha(painter.style.color.a);
    const std::span<const GlyphQuad> glyphs = Layout().Place(transform.LocalRect(), painter.pixelsPerUnit);
    for (auto first = glyphs.begin(); first != glyphs.end();) {
        const bool isMarked = first->color != Color{};
        const auto end = std::find_if(first, glyphs.end(),
                                      [&](const GlyphQuad& glyph) { return (glyph.color != Color{}) != isMarked; });
        painter.list.AddGlyphs(isMarked ? marked : painter.style, toWorld, {first, end});
        first = end;
    }
}

} // namespace engine
