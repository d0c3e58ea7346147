/// Base of sprites that change under a finger: scratched away, or painted in. They need a box collider beside them, and
/// work on a copy of their picture.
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
    engine::Ref<LogicTrigger> onComplete;        ///< with each further stroke, once enough is done

    std::shared_ptr<engine::Texture> workingTexture;
    engine::Ref<engine::SpriteRenderer> spriteView;
    engine::Ref<engine::Camera> mainCamera, mapCamera;

    void OnStarted() override;
    void OnFrame() override;
    /// A round stroke; (0, 0) is the bottom left.
    void PaintAt(int centerX, int centerY);

protected:
    virtual void Prepare(engine::Bitmap& picture) = 0;
    virtual bool IsOpen(engine::Pixel pixel, size_t index) const = 0; ///< still to be painted
    virtual void Paint(engine::Pixel& pixel, size_t index) = 0;
    virtual bool IsDone() const = 0;
};

/// Rubs a picture out.
class EraseTexture : public TouchBrush {
public:
    void Describe(engine::Describer&);

    float transparentThreshold = 0.9f; ///< share that has to be gone
    int opaquePixelCount = 0, erasedPixelCount = 0;

protected:
    void Prepare(engine::Bitmap& picture) override;
    bool IsOpen(engine::Pixel pixel, size_t index) const override;
    void Paint(engine::Pixel& pixel, size_t index) override;
    bool IsDone() const override;
};

/// Brings back a picture that can't be seen at first.
class FillTexture : public TouchBrush {
public:
    void Describe(engine::Describer&);

    float fillThreshold = 0.9f; ///< share that has to be there

protected:
    void Prepare(engine::Bitmap& picture) override;
    bool IsOpen(engine::Pixel pixel, size_t index) const override;
    void Paint(engine::Pixel& pixel, size_t index) override;
    bool IsDone() const override;

private:
    std::vector<uint8_t> targetAlpha; ///< 0: nothing to paint
    int total = 0, filled = 0;
};

} // namespace rvx
