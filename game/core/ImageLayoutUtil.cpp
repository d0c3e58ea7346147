/*
 * Derives the height from the width: a sprite of 200 by 100 in a width of 300 gives 150.
 */
#include "game/core/ImageLayoutUtil.h"

#include "engine/ui/Image.h"

namespace rvx {

using namespace engine;

void ImageLayoutUtil::FitHeightToSprite(Ref<Image> image)
{
    // A sprite width of 0 would be a divisor below.
    if (!image->sprite || image->sprite->size.x == 0)
        return;
    Transform& transform = image->GetTransform();
    RectShape shape = *transform.Shape();
    Vec2 sprite = image->sprite->size;
    shape.sizeDelta.y = shape.sizeDelta.x * sprite.y / sprite.x;
    transform.SetShape(shape);
}

} // namespace rvx
