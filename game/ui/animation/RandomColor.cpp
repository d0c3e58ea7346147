/*
 * Paints each listed object with a random pick from the colours. Picks are independent, so several
 * objects may get the same colour.
 */
#include "game/ui/animation/RandomColor.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/SpriteRenderer.h"

namespace rvx {

using namespace engine;

DESCRIBE(RandomColor)
{
    FIELDS(objects, colors)
    CALLABLE(RandomColorObject)
}

void RandomColor::RandomColorObject()
{
    // Without colours there is nothing to pick from, and the objects keep theirs.
    if (colors.empty())
        return;
    for (const Ref<Object>& object : objects)
        Colour(*object);
}

void RandomColor::Colour(Object& object) const
{
    // Picked once per object, so that its text, image and sprite match.
    const Color color = colors[SharedRandom().Index(colors.size())];
    for (const Ref<Graphic>& graphic : {Ref<Graphic>(object.Get<TextElement>()), Ref<Graphic>(object.Get<Image>())})
        if (graphic)
            graphic->SetColor(color);
    if (Ref<SpriteRenderer> sprite = object.Get<SpriteRenderer>())
        sprite->color = color;
}

} // namespace rvx
