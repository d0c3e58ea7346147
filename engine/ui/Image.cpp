#include "engine/ui/Image.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE_ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)

DESCRIBE(Image)
{
    OPEN_CLASS()
    BASES(Graphic, ILayoutContent, SpriteTarget)
    FIELDS(sprite, preserveAspect, tiled, hollow, fillAmount, fillMethod, fillOrigin, clockwise)
    CALLABLE(SetFillAmount, SetNativeSize)
}

namespace {

/// Canvas units per world unit. Interface pictures usually have 100 pixels per world unit, so that each of their pixels
/// is one unit of the canvas.
constexpr float UnitsPerWorldUnit = 100;

float UnitsPerPixel(const Sprite& sprite) { return UnitsPerWorldUnit / sprite.pixelsPerUnit; }

} // namespace

float Image::ContentSize(int axis) const
{
    if (!sprite)
        return 0;
    return (axis == 0 ? sprite->size.x : sprite->size.y) * UnitsPerPixel(*sprite);
}

void Image::SetNativeSize()
{
    if (sprite)
        GetTransform().SetSize({ContentSize(0), ContentSize(1)});
}

Rect Image::Place() const
{
    Rect place = GetTransform().LocalRect();
    if (!preserveAspect || !sprite || sprite->size.x <= 0 || sprite->size.y <= 0)
        return place;
    const Vec2 seen = sprite->middle == Vec2() ? sprite->size : sprite->middle;
    // If the rectangle has no room, the size is 0, so that nothing is drawn.
    float scale = std::max(0.0f, std::min(place.width / seen.x, place.height / seen.y));
    Vec2 size = sprite->size * scale, corner = place.Center() - size / 2;
    return {corner.x, corner.y, size.x, size.y};
}

/// Returns the part of a rectangle that a horizontal or vertical fill leaves visible.
static Rect FilledPart(const Rect& place, const Fill& fill)
{
    Rect part = place;
    if (fill.method == FillMethod::Horizontal) {
        part.width *= fill.amount;
        part.x += fill.origin ? place.width - part.width : 0;
    } else if (fill.method == FillMethod::Vertical) {
        part.height *= fill.amount;
        part.y += fill.origin ? place.height - part.height : 0;
    }
    return part;
}

/// Draws the filled part of a sprite with a border. The sprite becomes shorter, but its corners keep their size. If
/// there is no room for the corners, they are cut off.
void Image::DrawShortened(Painter& painter, const Sprite& picture, const Rect& place, const Fill& fill)
{
    const Rect part = FilledPart(place, fill);
    const Border& border = picture.border;
    Rect box = part;
    box.width = std::max(part.width, (border.left + border.right) * UnitsPerPixel(picture));
    box.height = std::max(part.height, (border.bottom + border.top) * UnitsPerPixel(picture));
    if (fill.origin && fill.method == FillMethod::Horizontal)
        box.x = place.Right() - box.width;
    if (fill.origin && fill.method == FillMethod::Vertical)
        box.y = place.Top() - box.height;

    DrawStyle style = painter.style;
    Rect cut = Bounds(GetTransform().ToWorld(), part);
    if (style.clip)
        cut = Intersection(cut, *style.clip);
    style.clip = &cut;
    painter.list.AddSliced(style, picture, GetTransform().ToWorld(), box, UnitsPerPixel(picture), !hollow);
}

void Image::Draw(Painter& painter)
{
    const Affine& toWorld = GetTransform().ToWorld();
    const Fill fill{fillMethod, fillOrigin, Clamp01(fillAmount), clockwise};
    const Rect place = Place();
    const SpriteRef& shown = replacement ? replacement : sprite;
    if (fill.amount <= 0)
        return;
    if (!shown && preserveAspect)
        return; // a place for a picture that hasn't arrived yet
    if (!shown)
        return painter.list.AddRect(painter.style, toWorld, ToWindowEdges(FilledPart(place, fill), painter.screen));

    const Sprite& picture = *shown;
    bool hasBorder = picture.border != Border{};
    bool isLinear = fillMethod == FillMethod::Horizontal || fillMethod == FillMethod::Vertical;
    if (fill.amount < 1 && hasBorder && isLinear)
        DrawShortened(painter, picture, place, fill);
    else if (fill.amount < 1)
        painter.list.AddFilled(painter.style, picture, toWorld, place, fill);
    else if (tiled)
        painter.list.AddTiled(painter.style, picture, toWorld, place, picture.size * UnitsPerPixel(picture));
    else if (hasBorder)
        painter.list.AddSliced(painter.style, picture, toWorld, place, UnitsPerPixel(picture), !hollow);
    else
        painter.list.AddStretched(painter.style, picture, toWorld, place);
}

} // namespace engine
