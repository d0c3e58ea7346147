// Drawing and position of a character.
#include "engine/motion/Tween.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/stage/characters/Character.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// The main part is the renderer on the character's own object, or else the first of all parts. A
// figure without sprites ends up with an empty list and a null main part, which the other methods
// have to expect.
void Character::LoadSpriteRenderer()
{
    spriteRenderers = GetObject().AllInChildren<SpriteRenderer>(true);
    spriteRenderer = Get<SpriteRenderer>();
    if (!spriteRenderer && !spriteRenderers.empty())
        spriteRenderer = spriteRenderers.front();
}

SpriteRef Character::GetSprite()
{
    // Searches only while no main part is known, so a figure that has none is searched again at
    // each call.
    if (!spriteRenderer)
        LoadSpriteRenderer();
    return spriteRenderer ? spriteRenderer->sprite : nullptr;
}

void Character::PrepareCharacterIcon()
{
    // Each later fallback builds on this one. With nothing but icon set, iconFull becomes icon,
    // and both iconFullAnimated and iconAnimated end up holding just that sprite.
    if (!iconFull)
        iconFull = icon;
    // Must run before iconAnimated gets its own fallback below. Otherwise that list would never be
    // empty here when there is an icon, and a separate iconFull would lose to the usual icon.
    if (iconFullAnimated.empty())
        iconFullAnimated = iconAnimated.empty() ? SpriteList{iconFull} : iconAnimated;
    if (iconAnimated.empty() && icon)
        iconAnimated.push_back(icon);
    if (iconDieAnimated.empty() && iconDie)
        iconDieAnimated.push_back(iconDie);
}

// Materials

/// Each character has a miss material of its own, since each may have another tint.
void Character::PrepareMaterials()
{
    // Gives parts without a material the plain one by name, so that it can be restored after a miss.
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        if (!part->material)
            part->material = Resources::Load<Material>("Plain");
    // Needs a main part, so LoadSpriteRenderer must have found one before. It is read after the
    // loop so that a part which had no material counts with the plain one.
    normalMaterial = spriteRenderer->material;
    // A miss material that was set beforehand is kept, but it gets the tint below too.
    if (!materialMiss)
        if (MaterialRef shared = Resources::Load<Material>("Effect/MissMaterial"))
            materialMiss = shared->Copy("MissMaterial");
    // Still null if the resource could not be loaded. SetMaterial ignores null, so a miss then
    // leaves the material as it is.
    if (materialMiss)
        for (const char* property : {"_Color", "_EmisColor"})
            materialMiss->SetColor(property, colorChangeWhenMiss);
}

void Character::SetMaterial(MaterialRef material)
{
    if (!material || !spriteRenderer)
        return;
    MaterialRef current = spriteRenderer->material;
    // Say the parts carry X, which is neither the normal nor the miss material. A call with the
    // normal material then keeps X and makes it the normal one. A call with the miss material
    // remembers X first, so that the next return to normalMaterial brings X back.
    if (current && !CompareMaterial(current, normalMaterial) && !CompareMaterial(current, materialMiss)) {
        // Other code has changed the material. From now on this is the normal one.
        if (material == normalMaterial)
            material = current;
        normalMaterial = current;
    }
    // Only the main part is compared, and by content rather than by pointer. If it matches, the
    // other parts stay untouched as well.
    if (CompareMaterial(current, material))
        return;
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        if (part)
            part->material = material;
}

// Colour

void Character::SetColor(const Color& newColor)
{
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        if (part)
            part->color = newColor;
}

// Unlike the overload for a plain colour, this one keeps the asset in color and lets each part
// change over its time. Null leaves the present colour in use.
void Character::SetColor(std::shared_ptr<RVXColor> newColor)
{
    if (!newColor)
        return;
    color = std::move(newColor);
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        if (part)
            Change(part, &SpriteRenderer::color, color->ToColor(), color->time);
}

void Character::SetAlpha(float alpha)
{
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        if (part)
            part->SetAlpha(alpha);
}

float Character::GetAlpha() const { return spriteRenderer ? spriteRenderer->color.a : 1; }

// Order

static Ref<SpriteRenderer> Rearmost(const std::vector<Ref<SpriteRenderer>>& parts)
{
    // The list must not be empty, since min_element would return its end, which can't be
    // dereferenced. Both callers check this first.
    return *std::ranges::min_element(parts, {}, [](const auto& part) { return part->sortingOrder; });
}

void Character::SetSortingOrder(int order)
{
    if (spriteRenderers.empty())
        return;
    // Moves all parts by the same amount to keep their order among themselves: parts at 3, 5 and 4
    // with order 10 shift by 7 to 10, 12 and 11. The shift is taken before the loop because the
    // loop changes the rearmost part.
    int shift = order - Rearmost(spriteRenderers)->sortingOrder;
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        part->sortingOrder += shift;
}

int Character::GetSortingOrder() const
{
    // Searches the object afresh instead of relying on the stored list. Because of the clamp, a
    // rearmost part at -5 is reported as 0.
    std::vector<Ref<SpriteRenderer>> parts = GetObject().AllInChildren<SpriteRenderer>(true);
    return spriteRenderers.empty() || parts.empty() ? 0 : std::clamp(Rearmost(parts)->sortingOrder, 0, 1000);
}

// Place

Vec3 Character::GetFootPosition() const
{
    // Without a foot object, the character's own origin counts as its foot.
    return footTranform ? footTranform->transform.Position() : GetTransform().Position();
}

void Character::SetPosition(Vec3 foot)
{
    // Moves the object by the distance from its foot to the target. With the object at (2, 3), its
    // foot at (2, 1) and the target (5, 0), the object goes to (5, 2).
    GetTransform().SetPosition(GetTransform().Position() + foot - GetFootPosition());
}

void Character::SetPosition(const Character& other) { SetPosition(other.GetFootPosition()); }

Vec3 Character::GetCenterPosition() const
{
    if (!spriteRenderer)
        return GetTransform().Position();
    // The bounds are flat, so the depth comes from the object.
    Vec2 center = spriteRenderer->WorldBounds().Center();
    return {center.x, center.y, GetTransform().Position().z};
}

static Vec3 HalfHeight(const Ref<SpriteRenderer>& part)
{
    return part ? Vec3{0, part->WorldBounds().height / 2, 0} : Vec3();
}

Vec3 Character::GetTopPosition() const { return GetCenterPosition() + HalfHeight(spriteRenderer); }
Vec3 Character::GetBottomPosition() const { return GetCenterPosition() - HalfHeight(spriteRenderer); }

// Without a main part the distance is 0, and left, right and centre are the same point.
Vec3 Character::GetLeftPosition() const { return GetCenterPosition() - Vec3{spriteRenderer ? offsetShowCam : 0, 0, 0}; }

Vec3 Character::GetRightPosition() const
{
    return GetCenterPosition() + Vec3{spriteRenderer ? offsetShowCam : 0, 0, 0};
}

Vec3 Character::GetFocusScale() const { return Vec3{1, 1, 1} * (focusCameraTranform ? focusScale : 1); }

void Character::SetFootTransform(Ref<Object> foot)
{
    if (!foot)
        return;
    const Vec3 place = foot->transform.LocalPosition();
    // A foot that already exists is kept only if the given one has the same parent as this
    // character. Otherwise an object named "foot" is looked up in the character, and only if there
    // is none is the given one copied into it.
    if (!footTranform || foot->Parent() != GetObject().Parent()) {
        Ref<Object> own = GetObject().Find("foot");
        footTranform = own ? own : Instantiate(foot, &GetObject());
        // The name lets a later call find this copy instead of making another.
        footTranform->name = "foot";
    }
    // The local position is taken over unchanged, so for a copy it now counts from this character.
    footTranform->transform.SetLocalPosition(place);
}

void Character::ResetScale(bool flip)
{
    // A negative width mirrors the figure: size 1.5 gives -1.5 by 1.5 when flipped.
    float size = characterSelectionScale;
    GetTransform().SetLocalScale({flip ? -size : size, size, 0});
}

void Character::ResetSpritePosition()
{
    // If the main part sits on the character's own object, this moves the whole character to its
    // parent's origin.
    if (spriteRenderer)
        spriteRenderer->GetTransform().SetLocalPosition({});
}

} // namespace rvx
