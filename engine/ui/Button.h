/// Something to tap.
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

    /// As a tap does, also when it can't be used.
    void Click() { click(); }
    void OnPointerClick(const PointerEvent&) override;
};

} // namespace engine
