/*
 * Counts the fingers on a control and turns its state into sprites and colours. ShowState sets
 * every look anew from the current fields, so enabling or releasing the control needs no undoing.
 */
#include "engine/ui/Control.h"

#include "engine/object/Describe.h"
#include "engine/ui/Image.h"

namespace engine {

DESCRIBE(ControlColors) { FIELDS(normal, pressed, disabled) }

DESCRIBE(Control)
{
    FIELDS(interactable, graphic, colors, pressedSprite, disabledSprite, caption, disabledCaption)
    CALLABLE(SetInteractable)
}

void Control::OnPointerDown(const PointerEvent&) { ++fingersDown; }

// Stays at zero if a finger is lifted whose press wasn't counted.
void Control::OnPointerUp(const PointerEvent&) { fingersDown = std::max(0, fingersDown - 1); }

void Control::ShowState()
{
    if (caption) {
        caption->isRecolored = !interactable;
        caption->tint = interactable ? Color() : disabledCaption;
    }
    Ref<Graphic> shown = graphic ? graphic : Get<Graphic>();
    if (!shown)
        return;
    const bool isHeld = interactable && LooksPressed();
    // Disabled wins over pressed, and the empty sprite takes back an earlier replacement.
    const SpriteRef& sprite = !interactable ? disabledSprite : isHeld ? pressedSprite : SpriteRef();
    if (auto* image = dynamic_cast<Image*>(shown.Get()))
        image->replacement = sprite;
    // A sprite for the state needs no other colour.
    shown->tint = sprite ? colors.normal : !interactable ? colors.disabled : isHeld ? colors.pressed : colors.normal;
}

} // namespace engine
