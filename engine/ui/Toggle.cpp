/*
 * Keeps a switch's state and its two marks in step. A click goes through SetOn, which raises
 * `changed` only if the state differs, after the marks are updated.
 */
#include "engine/ui/Toggle.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(Toggle)
{
    BASES(Control, IPointerClick)
    FIELDS(isOn, onMark, offMark, changed)
    CALLABLE(SetOn)
}

void Toggle::ShowOn(bool on)
{
    isOn = on;
    if (onMark)
        onMark->SetActive(on);
    if (offMark)
        offMark->SetActive(!on);
}

void Toggle::SetOn(bool on)
{
    if (on == isOn)
        return;
    ShowOn(on);
    changed(on);
}

void Toggle::OnPointerClick(const PointerEvent&)
{
    if (IsInteractable())
        SetOn(!isOn);
}

} // namespace engine
