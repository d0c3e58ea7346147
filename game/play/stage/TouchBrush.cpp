/*
 * Lets a finger or the mouse change the pixels of a sprite within a circle, and runs a trigger
 * when enough of them are done. OnStarted gives the sprite its own texture and lets Prepare count
 * the pixels. OnFrame turns the touch into a pixel, and PaintAt goes through the circle around it.
 * The derived classes decide which pixels are still open and what happens to them: EraseTexture
 * clears them, while FillTexture hides the picture first and then brings it back.
 */
#include "game/play/stage/TouchBrush.h"

#include "engine/base/Log.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/ui/Pointer.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(TouchBrush) { FIELDS(brushRadius, offsetTouch, circleTransform, onComplete) }

DESCRIBE(EraseTexture)
{
    OPEN_CLASS()
    BASES(TouchBrush)
    FIELDS(transparentThreshold)
    RUNTIME(opaquePixelCount, erasedPixelCount)
}

DESCRIBE(FillTexture)
{
    OPEN_CLASS()
    BASES(TouchBrush)
    FIELDS(fillThreshold)
    RUNTIME(total, filled)
}

/// Returns a sprite with the same picture in the same place, but with its own texture. Returns null if the pixels can't
/// be read.
static SpriteRef OwnCopy(const Sprite& sprite)
{
    Bitmap pixels = sprite.texture ? sprite.texture->Pixels() : Atlas::Shared().ReadPicture(sprite, 0);
    if (pixels.Empty())
        return nullptr;
    const Rect kept = sprite.texture ? Rect{0, 0, sprite.size.x, sprite.size.y} : sprite.kept;
    // If 128 pixels stand for a width of 64, the density is 2, and 100 pixels per unit become 200,
    // so the sprite keeps its size in the world.
    const float density = float(pixels.Width()) / kept.width;
    // The pivot is measured from the kept part: with a width of 100, a pivot of 0.5 and 40 kept
    // from 20 on, it becomes (50 - 20) / 40 = 0.75.
    const Vec2 pivot = sprite.pivot * sprite.size - Vec2{kept.x, kept.y};
    auto texture = std::make_shared<Texture>(std::move(pixels), sprite.name);
    texture->mipmaps = sprite.texture && sprite.texture->mipmaps;
    return MakeSprite(texture, {pivot.x / kept.width, pivot.y / kept.height}, sprite.pixelsPerUnit * density);
}

void TouchBrush::OnStarted()
{
    mainCamera = Camera::Main();
    if (const Ref<Object> map = FindObject("MapCamera"))
        mapCamera = map->Get<Camera>();
    spriteView = Get<SpriteRenderer>();
    // Painting needs a copy, or everything else that draws this picture would change, too.
    const SpriteRef copy = spriteView && spriteView->sprite ? OwnCopy(*spriteView->sprite) : nullptr;
    if (!copy)
        return LogError("{}: there is no picture to paint on", Name());
    spriteView->sprite = copy;
    workingTexture = copy->texture;
    Prepare(workingTexture->Change());
}

void TouchBrush::OnFrame()
{
    const Input& input = Input::Get();
    const std::vector<Touch>& touches = input.Touches();
    const bool isTouched = !touches.empty() && touches.front().phase != TouchPhase::Ended;
    const Ref<Camera> camera = mapCamera && GetObject().layer == "Map" ? mapCamera : mainCamera;
    if (!workingTexture || !camera || (!isTouched && !input.MouseHeld()))
        return;
    if (isTouched && PointerOverUi(touches.front().finger)) // such as a dialog, while the song is paused
        return;
    const Vec2 finger = touches.empty() ? input.MousePosition() : touches.front().position;
    const Vec3 point = camera->ScreenToWorld(finger);
    if (circleTransform)
        circleTransform->transform.SetPosition({point.x, point.y, GetTransform().Position().z});

    const Vec3 brush = point + Vec3(offsetTouch.XY());
    // Only the first collider counts, so an object in front stops the brush.
    const ColliderHit hit = FirstColliderAt(camera->WorldToScreen(brush).XY(), *camera);
    if (!hit.collider || &hit.collider->GetObject() != &GetObject())
        return;
    const Sprite& shown = *spriteView->sprite;
    // From local units to pixels: 0.5 units at 100 pixels per unit, with a pivot of 0.5 and a
    // width of 200, give 50 + 100 = 150.
    const Vec2 pixel =
        GetTransform().ToWorld().Inverse().Apply(hit.point) * shown.pixelsPerUnit + shown.pivot * shown.size;
    PaintAt(int(std::nearbyint(pixel.x)), int(std::nearbyint(pixel.y)));
}

void TouchBrush::PaintAt(int centerX, int centerY)
{
    if (!workingTexture)
        return;
    const int width = workingTexture->Width(), height = workingTexture->Height(), radius = brushRadius;
    bool isChanged = false;
    for (int y = std::max(centerY - radius, 0); y <= std::min(centerY + radius, height - 1); ++y)
        for (int x = std::max(centerX - radius, 0); x <= std::min(centerX + radius, width - 1); ++x) {
            const int64_t dx = x - centerX, dy = y - centerY;
            const size_t index = size_t(y) * size_t(width) + size_t(x);
            // Finished pixels are skipped, so overlapping strokes count each pixel once.
            if (dx * dx + dy * dy > int64_t(radius) * radius || !IsOpen(workingTexture->Pixels().At(x, y), index))
                continue;
            Paint(workingTexture->Change().At(x, y), index);
            isChanged = true;
        }
    // Not limited to the first time: each later call that changes a pixel triggers again while
    // IsDone holds.
    if (isChanged && onComplete && IsDone())
        onComplete->Trigger();
}

// Erasing

void EraseTexture::Prepare(Bitmap& picture)
{
    opaquePixelCount = int(std::ranges::count_if(picture.Pixels(), [](const Pixel& pixel) { return pixel.a > 0; }));
}

bool EraseTexture::IsOpen(Pixel pixel, size_t) const { return pixel.a > 0; }

void EraseTexture::Paint(Pixel& pixel, size_t)
{
    pixel = {0, 0, 0, 0};
    ++erasedPixelCount;
}

// The share must exceed the threshold: of 1000 pixels at 0.9, 901 are needed. PaintAt asks only
// after a pixel has changed, so the divisor isn't 0.
bool EraseTexture::IsDone() const { return float(erasedPixelCount) / float(opaquePixelCount) > transparentThreshold; }

// Painting

void FillTexture::Prepare(Bitmap& picture)
{
    targetAlpha.reserve(picture.Pixels().size());
    for (Pixel& pixel : picture.Pixels()) {
        // Only the alpha is taken away. The colour stays in the pixel, so Paint has just the alpha
        // to restore.
        targetAlpha.push_back(std::exchange(pixel.a, uint8_t(0)));
        total += targetAlpha.back() > 0;
    }
}

// A pixel that was transparent from the start has 0 on both sides, so it is never open, and total
// leaves it out as well.
bool FillTexture::IsOpen(Pixel pixel, size_t index) const { return pixel.a != targetAlpha[index]; }

void FillTexture::Paint(Pixel& pixel, size_t index)
{
    pixel.a = targetAlpha[index];
    ++filled;
}

bool FillTexture::IsDone() const { return float(filled) / float(total) > fillThreshold; }

} // namespace rvx
