#include "game/ui/animation/CheckBoxAnimation.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"

namespace rvx {

using namespace engine;

DESCRIBE(CheckBoxAnimation)
{
    FIELDS(enable, disable, isEnable)
    CALLABLE(Init, Toggle)
}

void CheckBoxAnimation::Init(bool state)
{
    isEnable = state;
    Refresh(false);
}

/// Changes the state. While the game is paused, shows it without an animation, because animations stand still then.
void CheckBoxAnimation::Toggle()
{
    isEnable = !isEnable;
    Refresh(Time::Scale() > 0);
}

void CheckBoxAnimation::Refresh(bool animated)
{
    const Ref<ImageAnimate> shown = isEnable ? enable : disable, hidden = isEnable ? disable : enable;
    if (shown) {
        if (animated)
            shown->Play();
        else
            shown->UpdateSprite(int(shown->spriteList.size()) - 1);
        shown->GetObject().SetActive(true);
    }
    if (hidden) {
        hidden->GetObject().SetActive(false);
        hidden->UpdateSprite(0);
    }
}

} // namespace rvx
