/*
 * Passes a tap on to `click`, but only while the button is interactable and running.
 */
#include "engine/ui/Button.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(Button)
{
    BASES(Control, IPointerClick)
    FIELDS(click)
    CALLABLE(Click)
}

void Button::OnPointerClick(const PointerEvent&)
{
    if (IsInteractable())
        click();
}

} // namespace engine
