/// A picture with its size, anchor point and borders: a rectangle of a texture or of an atlas page.
#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <string>

namespace engine {

class Texture;

/// Distances from the edges of a picture, in its pixels.
struct Border {
    float left = 0, bottom = 0, right = 0, top = 0;
    constexpr bool operator==(const Border&) const = default;
};

struct Sprite {
    std::string name;
    Vec2 size;                        ///< of the whole picture, in pixels
    Vec2 middle;                      ///< size of the part that an Image fits into its place; 0: all of it
    Vec2 pivot{0.5f, 0.5f};           ///< fraction of the size from the bottom left
    float pixelsPerUnit = 100;        ///< pixels that make one world unit
    Border border;                    ///< parts that keep their size when the picture is stretched
    std::shared_ptr<Texture> texture; ///< null for pictures of the atlas
    int page = 0;                     ///< of the atlas
    Rect source;                      ///< its rectangle on the texture or page, in texels from the bottom left
    Rect kept;                        ///< the part of the picture that `source` holds; the rest is transparent
    bool opaque = false;              ///< has no transparent pixel; large ones are then drawn faster

    /// Returns the rectangle that the picture covers around its pivot, in world units.
    Rect Bounds() const
    {
        Vec2 units = size / pixelsPerUnit;
        return {-pivot.x * units.x, -pivot.y * units.y, units.x, units.y};
    }
};

using SpriteRef = std::shared_ptr<const Sprite>;

/// Makes a sprite of a rectangle in the texture, which counts from the bottom left. If the rectangle isn't inside the
/// texture, logs an error and uses the whole texture.
SpriteRef MakeSprite(std::shared_ptr<Texture> texture, Rect pixels, Vec2 pivot = {0.5f, 0.5f},
                     float pixelsPerUnit = 100, Border border = {});
SpriteRef MakeSprite(std::shared_ptr<Texture> texture, Vec2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100);

} // namespace engine
