/*
 * Writes a number into a fixed row of digit sprites, centres the visible ones and animates the
 * container's scale. SetDigits runs before the animation in both entry points. Each call first
 * kills the container's tweens, so an earlier show can't hide the new number.
 */
#include "game/stage/ComboTextEffect.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(ComboTextEffect)
{
    FIELDS(container, numSprites, numSpritesSource)
    OPEN_CLASS()
}

void ComboTextEffect::ShowComboText(int number)
{
    SetDigits(number);
    KillTweens(container);
    // The container as Id lets KillTweens find the whole sequence, including its pending hide.
    Sequence show(this);
    show.Append(Scale(container, 1, 0.2f)).Interval(0.5f).Call([this] { HideContainer(); }).Id(container);
}

void ComboTextEffect::Preview(int number)
{
    SetDigits(number);
    KillTweens(container);
    HideContainer();
    Scale(container, 1, 0.2f);
}

void ComboTextEffect::HideContainer() { container->transform.SetLocalScale({}); }

void ComboTextEffect::SetDigits(int number)
{
    size_t first = 0; // the first visible digit
    // Fills from the right: with three slots, 45 shows 5, then 4, and hides the left slot, so
    // first is 1. The last slot stays visible so that 0 can be seen. Digits beyond the slots are
    // dropped: 1234 shows 234.
    for (size_t place = numSprites.size(); place-- > 0; number /= 10) {
        SpriteRenderer& slot = *numSprites[place];
        bool isShown = number > 0 || place + 1 == numSprites.size();
        slot.GetObject().SetActive(isShown);
        if (!isShown)
            continue;
        slot.SetSprite(numSpritesSource[size_t(number % 10)]);
        first = place;
    }
    Center(first);
}

void ComboTextEffect::Center(size_t first)
{
    const auto across = [](const Ref<SpriteRenderer>& slot) { return slot->GetTransform().LocalPosition().x; };
    // With slots at -1, 0 and 1 and first at 1, the middle is 0.5, and the visible digits move to
    // -0.5 and 0.5. Hidden slots move too, which keeps the spacing for the next number.
    const float middle = (across(numSprites[first]) + across(numSprites.back())) / 2;
    for (const Ref<SpriteRenderer>& slot : numSprites)
        slot->GetTransform().SetLocalPosition(slot->GetTransform().LocalPosition() - Vec3(middle, 0));
}

} // namespace rvx
