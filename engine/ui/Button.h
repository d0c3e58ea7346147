/// A button that can be clicked.
///
///     Next  size=[400 140]
///         +Image  sprite=ui/button/primary
///         +Button  pressedSprite=ui/button/primary-pressed  click=[ResultScreen.OnBtnNextClick]
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"

namespace engine {

class Button : public Control, public IPointerClick {
public:
    void Describe(Describer&);

    Event<> click;

    /// Has the same effect as a tap, but also works if the button is disabled.
    void Click() { click(); }
    void OnPointerClick(const PointerEvent&) override;
};

} // namespace engine
