/// Base of sprites that the player erases or paints with a finger. The object needs a box collider. Only a copy of the
/// picture is changed.
///
///     Frost  layer=Map
///         +SpriteRenderer  sprite=stage/night/frost
///         +BoxCollider2D  size=[4 3]
///         +LogicTrigger  OnTrigger=[...]
///         +EraseTexture  brushRadius=30  onComplete=.
#pragma once

#include "engine/graphics/Bitmap.h"
#include "engine/view/Camera.h"
#include "engine/view/SpriteRenderer.h"
#include "game/play/triggers/LogicTrigger.h"

namespace rvx {

class TouchBrush : public engine::Component {
public:
    void Describe(engine::Describer&);

    int brushRadius = 10;                        ///< pixels of the picture
    engine::Vec3 offsetTouch;                    ///< from the finger to the brush
    engine::Ref<engine::Object> circleTransform; ///< follows the finger
    engine::Ref<LogicTrigger> onComplete;        ///< triggered when enough is done, and again by each further stroke

    std::shared_ptr<engine::Texture> workingTexture;
    engine::Ref<engine::SpriteRenderer> spriteView;
    engine::Ref<engine::Camera> mainCamera, mapCamera;

    void OnStarted() override;
    void OnFrame() override;
    /// Paints a circle. (0, 0) is the bottom left pixel.
    void PaintAt(int centerX, int centerY);

protected:
    virtual void Prepare(engine::Bitmap& picture) = 0;
    /// Returns true if the pixel can still be painted.
    virtual bool IsOpen(engine::Pixel pixel, size_t index) const = 0;
    virtual void Paint(engine::Pixel& pixel, size_t index) = 0;
    virtual bool IsDone() const = 0;
};

/// Erases a picture.
class EraseTexture : public TouchBrush {
public:
    void Describe(engine::Describer&);

    float transparentThreshold = 0.9f; ///< part that must be erased, 0 to 1
    int opaquePixelCount = 0, erasedPixelCount = 0;

protected:
    void Prepare(engine::Bitmap& picture) override;
    bool IsOpen(engine::Pixel pixel, size_t index) const override;
    void Paint(engine::Pixel& pixel, size_t index) override;
    bool IsDone() const override;
};

/// Makes a picture invisible at first, and lets the player paint it.
class FillTexture : public TouchBrush {
public:
    void Describe(engine::Describer&);

    float fillThreshold = 0.9f; ///< part that must be painted, 0 to 1

protected:
    void Prepare(engine::Bitmap& picture) override;
    bool IsOpen(engine::Pixel pixel, size_t index) const override;
    void Paint(engine::Pixel& pixel, size_t index) override;
    bool IsDone() const override;

private:
    std::vector<uint8_t> targetAlpha; ///< alpha of the finished picture; 0: nothing to paint
    int total = 0, filled = 0;
};

} // namespace rvx
