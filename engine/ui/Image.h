/// Shows a sprite in the element's rectangle. Without one it is a plain rectangle, or nothing with `preserveAspect`.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutContent.h"
#include "engine/view/SpriteTarget.h"

namespace engine {

class Image : public Graphic, public ILayoutContent, public SpriteTarget {
public:
    void Describe(Describer&);

    SpriteRef sprite;            ///< one with a border keeps its corners when it is stretched
    bool preserveAspect = false; ///< as large as all of the sprite, or its `middle`, finds room
    bool tiled = false;
    bool hollow = false; ///< of a sprite with a border only the frame

    float fillAmount = 1; ///< the visible part
    FillMethod fillMethod = FillMethod::Horizontal;
    int fillOrigin = 0; ///< see Fill
    bool clockwise = true;

    SpriteRef GetSprite() const override { return sprite; }
    void SetSprite(SpriteRef value) override { sprite = std::move(value); }
    void SetFillAmount(float amount) { fillAmount = amount; }
    /// The rectangle takes the sprite's own size.
    void SetNativeSize();

    void Draw(Painter& painter) override;
    bool IsPlain() const override { return !sprite && !replacement && !preserveAspect; }
    float ContentSize(int axis) const override;

private:
    friend class Control;

    Rect Place() const;
    void DrawShortened(Painter& painter, const Sprite& picture, const Rect& place, const Fill& fill);

    SpriteRef replacement; ///< the look of a pressed or disabled control
};

} // namespace engine
