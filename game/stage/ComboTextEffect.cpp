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
    for (size_t place = numSprites.size(); place-- > 0; number /= 10) {
        SpriteRenderer& slot = *numSprites[place];
        bool isShown = number > 0 || place + 1 == numSprites.size();
        slot.GetObject().SetActive(isShown);
        if (isShown)
            slot.SetSprite(numSpritesSource[size_t(number % 10)]);
    }
}

} // namespace rvx
