/// Shows a sprite in the element's rectangle. Without a sprite, it is a plain rectangle, or invisible if
/// `preserveAspect` is set.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutContent.h"
#include "engine/view/SpriteTarget.h"

namespace engine {

class Image : public Graphic, public ILayoutContent, public SpriteTarget {
public:
    void Describe(Describer&);

    SpriteRef sprite;            ///< the corners of a sprite with a border aren't stretched
    bool preserveAspect = false; ///< shows the whole sprite, or at least its `middle`, as large as the rectangle allows
    bool tiled = false;
    bool hollow = false; ///< shows only the frame of a sprite with a border

    float fillAmount = 1; ///< the visible part, 0 to 1
    FillMethod fillMethod = FillMethod::Horizontal;
    int fillOrigin = 0; ///< see Fill
    bool clockwise = true;

    SpriteRef GetSprite() const override { return sprite; }
    void SetSprite(SpriteRef value) override { sprite = std::move(value); }
    void SetFillAmount(float amount) { fillAmount = amount; }
    /// Makes the rectangle as large as the sprite.
    void SetNativeSize();

    void Draw(Painter& painter) override;
    bool IsPlain() const override { return !sprite && !replacement && !preserveAspect; }
    float ContentSize(int axis) const override;

private:
    friend class Control;

    Rect Place() const;
    void DrawShortened(Painter& painter, const Sprite& picture, const Rect& place, const Fill& fill);

    SpriteRef replacement; ///< the sprite that a pressed or disabled control shows instead
};

} // namespace engine
