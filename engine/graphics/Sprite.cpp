/*
 * Builds sprites that show a rectangle of a texture rather than a page of the atlas. The short
 * overload measures the whole texture and hands that rectangle to the long one, which checks it,
 * fills in the fields and takes over the pointer.
 */
#include "engine/graphics/Sprite.h"

#include "engine/base/Log.h"
#include "engine/graphics/Texture.h"

namespace engine {

SpriteRef MakeSprite(std::shared_ptr<Texture> texture, Rect pixels, Vec2 pivot, float pixelsPerUnit, Border border)
{
    Rect whole{0, 0, float(texture->Width()), float(texture->Height())};
    bool inside = pixels.x >= 0 && pixels.y >= 0 && pixels.width > 0 && pixels.height > 0 &&
                  pixels.Right() <= whole.width && pixels.Top() <= whole.height;
    if (!inside) {
        LogError("sprite of {}: {} {} {} {} lies outside its {} x {} pixels", texture->Name(), pixels.x, pixels.y,
                 pixels.width, pixels.height, whole.width, whole.height);
        pixels = whole;
    }
    auto sprite = std::make_shared<Sprite>();
    sprite->name = texture->Name();
    sprite->size = pixels.Size();
    sprite->pivot = pivot;
    // Bounds divides by this number, so zero and negative values are replaced.
    sprite->pixelsPerUnit = pixelsPerUnit > 0 ? pixelsPerUnit : 100;
    sprite->border = border;
    sprite->source = pixels;
    sprite->kept = {0, 0, pixels.width, pixels.height};
    sprite->texture = std::move(texture);
    return sprite;
}

SpriteRef MakeSprite(std::shared_ptr<Texture> texture, Vec2 pivot, float pixelsPerUnit)
{
    // Measured before the call, because the move may empty the pointer.
    Rect whole{0, 0, float(texture->Width()), float(texture->Height())};
    return MakeSprite(std::move(texture), whole, pivot, pixelsPerUnit);
}

} // namespace engine
