/*
 * Moves a part to another place and keeps the shape it had before.
 */
#include "game/ui/layout/OtherPlace.h"

#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(OtherPlace) { FIELDS(part, size, at, anchors, margin) }

void OtherPlace::Take()
{
    usual = *part->transform.Shape();
    RectShape shape = usual;
    // A size selects a fixed rectangle with the part's own anchors. Without one, new anchors and
    // margins define it.
    if (size != Vec2()) {
        shape.sizeDelta = size;
        shape.anchoredPosition = at;
    } else {
        shape.anchorMin = {anchors.x, anchors.y};
        shape.anchorMax = {anchors.width, anchors.height};
        // Margins point inwards, so a right margin of 24 becomes the offset -24.
        shape.SetOffsets({margin.x, margin.y}, {-margin.width, -margin.height});
    }
    part->transform.SetShape(shape);
}

} // namespace rvx
