/*
 * Keeps a second figure in line with a main character: it takes over placement and tint, shifts
 * its parts in the drawing order, and turns invisible while idle, dancing or at rest.
 */
#include "game/stage/characters/SubCharacter.h"

#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(SubCharacter) { BASES(Character) }

void SubCharacter::OnFrame()
{
    Character::OnFrame();
    bool dances = curAnim.starts_with("Idle") || curAnim.starts_with("dance");
    if (dances || (IsAtRest() && !IsChangingPose()))
        SetAlpha(0);
}

void SubCharacter::CopyProperty(const Character& main)
{
    GetTransform().SetPosition(main.GetTransform().Position());
    GetTransform().SetLocalScale(main.GetTransform().LocalScale());
    if (!color)
        return;
    // Alpha isn't copied, because OnFrame uses it to hide the figure.
    if (main.color) {
        color->r = main.color->r;
        color->g = main.color->g;
        color->b = main.color->b;
    }
    SetColor(color);
}

void SubCharacter::SetSortingOrder(int order)
{
    int foremost = INT_MIN;
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        foremost = std::max(foremost, part->sortingOrder);
    // One shift for all parts keeps their order among themselves: for order 5, parts at 3 and 7
    // become 1 and 5.
    for (const Ref<SpriteRenderer>& part : spriteRenderers)
        part->sortingOrder += order - foremost;
}

} // namespace rvx
