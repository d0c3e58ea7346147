/// Draws a sprite at the position of its object.
#pragma once

#include "engine/graphics/Material.h"
#include "engine/view/Renderable.h"
#include "engine/view/SpriteTarget.h"

namespace engine {

/// Which side of a mask is visible. Masks are rectangles: the bounds of the SpriteMask that the same camera shows.
enum class MaskMode { None, Inside, Outside };

class SpriteRenderer : public Renderable, public SpriteTarget {
public:
    void Describe(Describer&);

    SpriteRef sprite;
    Color color;
    bool flipX = false, flipY = false;
    /// Continues the picture to the left and right with mirrored copies: for scenery in wide windows.
    bool mirrored = false;
    bool visible = true;
    std::shared_ptr<Material> material;
    MaskMode maskMode = MaskMode::None;

    SpriteRef GetSprite() const override { return sprite; }
    void SetSprite(SpriteRef newSprite) override { sprite = std::move(newSprite); }
    void SetAlpha(float alpha) { color.a = alpha; }
    /// Returns the smallest rectangle around the picture, without rotation. If there is no sprite, it is a point.
    Rect WorldBounds() const;

    void Draw(DrawList& list, const Camera* camera) override;

private:
    void AddPictures(DrawList& list, const DrawStyle& style, const Affine& toWorld) const;
};

/// The mask for SpriteRenderers that have a mask mode. They are drawn only inside or only outside its rectangle.
class SpriteMask : public Component {
public:
    void Describe(Describer&);

    SpriteRef sprite;

    Rect WorldBounds() const;
};

} // namespace engine
