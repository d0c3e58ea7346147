/*
 * Stretches a texture over the element by way of a sprite, which is kept between draws and made
 * anew only when the texture or its size differs.
 */
#include "engine/ui/RawImage.h"

#include "engine/graphics/Texture.h"
#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(RawImage)
{
    BASES(Graphic)
    FIELDS(texture)
}

void RawImage::Draw(Painter& painter)
{
    const Transform& transform = GetTransform();
    // Without a texture, the style alone fills the rectangle.
    if (!texture)
        return painter.list.AddRect(painter.style, transform.ToWorld(), transform.LocalRect());
    // A texture that was loaded anew may have another size.
    if (!shown || shown->texture != texture || shown->size != Vec2{float(texture->Width()), float(texture->Height())})
        shown = MakeSprite(texture);
    painter.list.AddStretched(painter.style, *shown, transform.ToWorld(), transform.LocalRect());
}

} // namespace engine
