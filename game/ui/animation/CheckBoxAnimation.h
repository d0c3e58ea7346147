/// A switch that is drawn by two animations, one for each state. They don't repeat: the last picture shows the state.
#pragma once

#include "engine/view/ImageAnimate.h"

namespace rvx {

class CheckBoxAnimation : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::ImageAnimate> enable, disable; ///< shown while the switch is on, and while it is off
    bool isEnable = true;

    void Init(bool state); ///< shows the state without an animation
    void Toggle();

private:
    void Refresh(bool animated);
};

} // namespace rvx
