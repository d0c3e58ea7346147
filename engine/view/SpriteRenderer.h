/// Shows a sprite at the place of its object.
#pragma once

#include "engine/graphics/Material.h"
#include "engine/view/Renderable.h"
#include "engine/view/SpriteTarget.h"

namespace engine {

/// Masks are rectangles: the bounds of the SpriteMask that the same camera shows.
enum class MaskMode { None, Inside, Outside };

class SpriteRenderer : public Renderable, public SpriteTarget {
public:
    void Describe(Describer&);

    SpriteRef sprite;
    Color color;
    bool flipX = false, flipY = false;
    bool mirrored = false; ///< its sides go on to the left and right, as in mirrors: scenery for broad windows
    bool visible = true;
    std::shared_ptr<Material> material;
    MaskMode maskMode = MaskMode::None;

    SpriteRef GetSprite() const override { return sprite; }
    void SetSprite(SpriteRef newSprite) override { sprite = std::move(newSprite); }
    void SetAlpha(float alpha) { color.a = alpha; }
    /// The smallest upright rectangle around the picture; a point without a sprite.
    Rect WorldBounds() const;

    void Draw(DrawList& list, const Camera* camera) override;

private:
    void AddPictures(DrawList& list, const DrawStyle& style, const Affine& toWorld) const;
};

/// Divides the scene for renderers with a mask mode.
class SpriteMask : public Component {
public:
    void Describe(Describer&);

    SpriteRef sprite;

    Rect WorldBounds() const;
};

} // namespace engine
