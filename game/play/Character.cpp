/*
 * Places, colours and layers a character as one unit, though it may be drawn by several sprite
 * renderers. LoadSpriteRenderer fills the list of parts that SetColor and SetSortingOrder work on,
 * so it must run before them and again after the parts change. SubCharacter uses the same list but
 * takes its place and tint from a main character.
 */
#include "game/play/Character.h"

#include "engine/audio/AudioClip.h"
#include "engine/motion/Tween.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(CharacterRole, Boyfriend, Opponent, Girlfriend)

DESCRIBE(Character)
{
    FIELDS(animator, icon, iconDie, iconFull, footTranform, focusCameraTranform, isBoyfriendPrefab)
    FIELDS(characterSelectionScale, color, isSwapCharacter, tag, tags, SoundFontClip, SoundFontTextAsset)
    FIELDS(isVoiceForced, hasShadow)
    RUNTIME(spriteRenderer, spriteRenderers)
    OPEN_CLASS()
}

DESCRIBE(SubCharacter) { BASES(Character) }

void Character::LoadSpriteRenderer()
{
    spriteRenderers = GetObject().AllInChildren<SpriteRenderer>(true);
    spriteRenderer = Get<SpriteRenderer>();
    // A character without a renderer of its own is represented by its first part.
    if (!spriteRenderer && !spriteRenderers.empty())
        spriteRenderer = spriteRenderers.front();
}

void Character::SetSwapDirection(CharacterRole role)
{
    // With isBoyfriendPrefab true, Opponent gives true and Boyfriend gives false; with it false,
    // the two results are exchanged. Girlfriend gives false either way.
    isSwapCharacter =
        role == CharacterRole::Opponent ? isBoyfriendPrefab : role == CharacterRole::Boyfriend && !isBoyfriendPrefab;
}

void Character::SetColor(std::shared_ptr<RVXColor> value)
{
    if (!value)
        return;
    // The colour object is shared, not copied: later changes to it show in this field, but reach
    // the parts only through another call.
    color = std::move(value);
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        if (part)
            Change(part, &SpriteRenderer::color, color->ToColor(), color->time);
}

// Where it stands

Vec3 Character::GetFootPosition() const
{
    return footTranform ? footTranform->transform.Position() : GetTransform().Position();
}

void Character::SetPosition(Vec3 foot)
{
    // Moves the object by the distance its foot is off: object at height 5, foot at 3, target 0
    // gives 5 + 0 - 3 = 2.
    GetTransform().SetPosition(GetTransform().Position() + foot - GetFootPosition());
}

void Character::SetPosition(const Character& other) { SetPosition(other.GetFootPosition()); }

void Character::SetFootTransform(Ref<Object> foot)
{
    if (!foot)
        return;
    Vec3 place = foot->transform.LocalPosition();
    bool isNeighbour = footTranform && foot->Parent() == GetObject().Parent();
    if (!isNeighbour) {
        // A child named "foot" is reused before the given one is cloned. The clone gets that name
        // too, so that a later call finds it instead of adding another.
        Ref<Object> own = GetObject().Find("foot");
        footTranform = own ? own : Instantiate(foot, &GetObject());
        footTranform->name = "foot";
    }
    footTranform->transform.SetLocalPosition(place);
}

void Character::ResetSpritePosition()
{
    if (spriteRenderer)
        spriteRenderer->GetTransform().SetLocalPosition({});
}

// What lies in front of what

int Character::GetSortingOrder() const
{
    if (spriteRenderers.empty())
        return 0;
    std::vector<Ref<SpriteRenderer>> parts = GetObject().AllInChildren<SpriteRenderer>(true);
    if (parts.empty())
        return 0;
    auto rearmost = std::ranges::min_element(parts, {}, [](const auto& part) { return part->sortingOrder; });
    // A rearmost part at -5 is reported as 0, so the result is not always the real order.
    return std::clamp((*rearmost)->sortingOrder, 0, 1000);
}

/// Moves all parts together, so that the chosen one gets the order.
template<class Choose> static void ShiftOrders(const std::vector<Ref<SpriteRenderer>>& parts, int order, Choose choose)
{
    if (parts.empty())
        return;
    auto orderOf = [](const Ref<SpriteRenderer>& part) { return part->sortingOrder; };
    // One shift for all keeps the distances between parts. For orders 3, 5, 9 and a wanted 10,
    // min_element gives 10, 12, 16 and max_element gives 4, 6, 10.
    int shift = order - (*choose(parts, std::ranges::less(), orderOf))->sortingOrder;
    for (const Ref<SpriteRenderer>& part : parts)
        part->sortingOrder += shift;
}

void Character::SetSortingOrder(int order) { ShiftOrders(spriteRenderers, order, std::ranges::min_element); }

void SubCharacter::SetSortingOrder(int order) { ShiftOrders(spriteRenderers, order, std::ranges::max_element); }

void SubCharacter::CopyProperty(const Character& main)
{
    GetTransform().SetPosition(main.GetTransform().Position());
    GetTransform().SetLocalScale(main.GetTransform().LocalScale());
    if (!color)
        return;
    if (main.color) {
        color->r = main.color->r;
        color->g = main.color->g;
        color->b = main.color->b;
    }
    // Needed even if main has no colour, because this is what tints the parts. Only r, g and b
    // were taken over, so the shadow keeps its own time.
    SetColor(color);
}

} // namespace rvx
