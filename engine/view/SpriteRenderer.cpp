#include "engine/view/SpriteRenderer.h"

#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/view/Camera.h"

namespace engine {

DESCRIBE_ENUM(MaskMode, None, Inside, Outside)

DESCRIBE(SpriteRenderer)
{
    OPEN_CLASS()
    BASES(Renderable, SpriteTarget)
    FIELDS(sprite, color, flipX, flipY, mirrored, visible, material, maskMode)
    CALLABLE(SetAlpha)
}

DESCRIBE(SpriteMask)
{
    OPEN_CLASS()
    FIELDS(sprite)
}

namespace {

Rect BoundsOf(const Sprite* sprite, const Affine& toWorld)
{
    return sprite ? Bounds(toWorld, sprite->Bounds()) : Rect{toWorld.tx, toWorld.ty, 0, 0};
}

/// Returns everything outside the mask, as four rectangles that don't overlap.
std::array<Rect, 4> Around(const Rect& mask)
{
    constexpr float Far = 1e6f;
    return {{{-Far, -Far, 2 * Far, mask.y + Far},
             {-Far, mask.Top(), 2 * Far, Far - mask.Top()},
             {-Far, mask.y, mask.x + Far, mask.height},
             {mask.Right(), mask.y, Far - mask.Right(), mask.height}}};
}

/// Returns a mask that the camera shows, or null.
Ref<SpriteMask> MaskBefore(const Camera* camera)
{
    Ref<SpriteMask> found;
    ForEachRunning<SpriteMask>([&](SpriteMask& mask) {
        if (!found && (!camera || camera->Shows(mask.GetObject().layer)))
            found = &mask;
    });
    return found;
}

/// Mirrors a picture at its vertical line `x`.
Affine MirroredAt(float x, const Affine& toWorld)
{
    Affine mirrored = toWorld;
    mirrored.a = -toWorld.a, mirrored.b = -toWorld.b;
    mirrored.tx += 2 * x * toWorld.a, mirrored.ty += 2 * x * toWorld.b;
    return mirrored;
}

/// Continues the picture on both sides with mirrored copies. Only its outer quarters are repeated, because things that
/// exist only once, such as a sun, are nearer to the middle.
void AddMirrored(DrawList& list, const DrawStyle& style, const Sprite& sprite, const Affine& toWorld)
{
    constexpr float Share = 0.25f, Seam = 0.02f; // pictures have soft edges, so the copies overlap
    constexpr int Copies = 4;
    const Rect bounds = sprite.Bounds();
    for (const int side : {0, 1}) {
        const float outer = side ? bounds.Right() - Seam : bounds.x + Seam;
        const float inner = bounds.x + bounds.width * (side ? 1 - Share : Share);
        Affine place = toWorld;
        for (int i = 0; i < Copies; ++i) {
            place = MirroredAt(i % 2 ? inner : outer, place);
            list.AddFilled(style, sprite, place, bounds, {.origin = side, .amount = Share});
        }
    }
}

} // namespace

Rect SpriteRenderer::WorldBounds() const { return BoundsOf(sprite.get(), GetTransform().ToWorld()); }

Rect SpriteMask::WorldBounds() const { return BoundsOf(sprite.get(), GetTransform().ToWorld()); }

void SpriteRenderer::AddPictures(DrawList& list, const DrawStyle& style, const Affine& toWorld) const
{
    list.Add(style, *sprite, toWorld);
    if (mirrored)
        AddMirrored(list, style, *sprite, toWorld);
}

void SpriteRenderer::Draw(DrawList& list, const Camera* camera)
{
    if (!sprite || !visible || color.a <= 0)
        return;
    Affine toWorld = GetTransform().ToWorld();
    if (flipX)
        toWorld.a = -toWorld.a, toWorld.b = -toWorld.b;
    if (flipY)
        toWorld.c = -toWorld.c, toWorld.d = -toWorld.d;
    DrawStyle style{KeyFor(camera), color, material.get()};

    const Ref<SpriteMask> mask = maskMode == MaskMode::None ? nullptr : MaskBefore(camera);
    if (!mask) {
        if (maskMode != MaskMode::Inside)
            AddPictures(list, style, toWorld);
        return;
    }
    const Rect bounds = mask->WorldBounds();
    if (maskMode == MaskMode::Inside) {
        style.clip = &bounds;
        return AddPictures(list, style, toWorld);
    }
    for (const Rect& part : Around(bounds)) {
        style.clip = &part;
        AddPictures(list, style, toWorld);
    }
}

} // namespace engine
