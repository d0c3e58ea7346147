#include "game/stage/atlas/AtlasImage.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx::Animate {

using namespace engine;

DESCRIBE(AtlasImage)
{
    BASES(Graphic)
    FIELDS(frame)
}

/// Returns the transform from a node's pixels to those of the whole figure. The y axis points down in both.
Affine AtlasImage::PlaceOf(const Node& node, int shown) const
{
    Affine place;
    for (const Node* each = &node; each; each = each->parent)
        if (auto matrix = each->matrixByFrame.find(shown); matrix != each->matrixByFrame.end())
            place = matrix->second.Flat() * place;
    return place;
}

/// Returns the transform from a sprite to the pixels of the figure. The sprite's units start at its pivot, and their y
/// axis points up.
Affine AtlasImage::PictureToFigure(const Node& node, const MainAnimation::AtlasSpriteEntry& entry, int shown) const
{
    const Sprite& sprite = *entry.sprite;
    const Rect bounds = sprite.Bounds();
    const float pixels = sprite.pixelsPerUnit;
    Affine toPixels{pixels, 0, 0, -pixels, -bounds.x * pixels, bounds.Top() * pixels};
    if (entry.rotated)
        toPixels = Affine{0, -1, 1, 0, 0, sprite.size.x} * toPixels;
    const Vec3 at = node.transformByFrame.at(shown).Position;
    return PlaceOf(node, shown) * Affine{1, 0, 0, 1, at.x, at.y} * toPixels;
}

/// Returns the smallest rectangle that contains both. Ignores `a` if it is empty.
static Rect Around(const Rect& a, const Rect& b)
{
    if (a.width <= 0)
        return b;
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

/// Reduces `clip` to the masks of a node. A mask is the rectangle around its pictures. Returns false if nothing remains
/// visible.
bool AtlasImage::Mask(const Node& node, int shown, const Affine& toList, Rect& clip) const
{
    for (const Node* layer = &node; layer; layer = layer->parent) {
        if (!layer->clipper)
            continue;
        Rect mask;
        for (const Node* each : figure->flat.order) {
            const auto sprite = each->maskSpriteByFrame.find(shown);
            const Node* above = each;
            while (above && above != layer->clipper)
                above = above->parent;
            if (!above || sprite == each->maskSpriteByFrame.end())
                continue;
            if (auto entry = figure->spriteTable.find(sprite->second); entry != figure->spriteTable.end())
                mask = Around(mask, Bounds(toList * PictureToFigure(*each, entry->second, shown),
                                           entry->second.sprite->Bounds()));
        }
        clip = Intersection(clip, mask);
    }
    return clip.width > 0 && clip.height > 0;
}

/// Returns a material that blends the picture towards a colour, or null if no colour is added. Darkening a picture and
/// then adding a colour has the same result as such a blend.
const Material* AtlasImage::Tint(const ColorTransformPair& color)
{
    const Color& offset = color.offset;
    const float taken = 1 - std::max({color.multiplier.r, color.multiplier.g, color.multiplier.b});
    if (std::max({offset.r, offset.g, offset.b}) <= 0 || taken <= 0)
        return nullptr;
    std::shared_ptr<Material>& material = tints[{offset.r, offset.g, offset.b, taken}];
    if (!material) {
        material = std::make_shared<Material>(Shader::Find("Silhouette"));
        material->SetColor("_Color", {offset.r / taken, offset.g / taken, offset.b / taken, 1});
        material->SetFloat("_Amount", taken);
    }
    return material.get();
}

void AtlasImage::Draw(Painter& painter)
{
    if (!figure)
        figure = Get<MainAnimation>();
    if (!figure || frame < 0)
        return;
    if (figure->HasFailed()) {
        if (!placeholder)
            placeholder = MakeSprite(Texture::FromBytes({}, Name()));
        return painter.list.AddStretched(painter.style, *placeholder, GetTransform().ToWorld(),
                                         GetTransform().LocalRect());
    }
    const int shown = int(frame);
    parts.clear();
    for (const Node* node : figure->flat.order)
        if (auto sprite = node->spriteByFrame.find(shown); sprite != node->spriteByFrame.end())
            parts.push_back({node->sortingOrderByFrame.at(shown), node, &sprite->second});
    std::ranges::stable_sort(parts, std::greater(), &Part::order);

    constexpr float Far = 1e6f;
    const Affine toList = GetTransform().ToWorld() * Affine{1, 0, 0, -1, 0, 0};
    for (const Part& part : parts) {
        const auto entry = figure->spriteTable.find(*part.sprite);
        Rect clip = painter.style.clip ? *painter.style.clip : Rect{-Far, -Far, 2 * Far, 2 * Far};
        if (entry == figure->spriteTable.end() || !Mask(*part.node, shown, toList, clip))
            continue;
        DrawStyle style = painter.style;
        style.clip = &clip;
        if (auto color = part.node->colourByFrame.find(shown); color != part.node->colourByFrame.end()) {
            const Material* tint = Tint(color->second);
            style.material = tint ? tint : style.material;
            style.color = style.color * (tint ? Color{1, 1, 1, color->second.multiplier.a} : color->second.multiplier);
        }
        painter.list.Add(style, *entry->second.sprite, toList * PictureToFigure(*part.node, entry->second, shown));
    }
}

} // namespace rvx::Animate
