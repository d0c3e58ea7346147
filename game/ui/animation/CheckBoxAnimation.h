/// A switch drawn by two animations, one for each state. Neither repeats: the last picture is how the state looks.
#pragma once

#include "engine/view/ImageAnimate.h"

namespace rvx {

class CheckBoxAnimation : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::ImageAnimate> enable, disable; ///< shown while it is on, and while it is off
    bool isEnable = true;

    void Init(bool state); ///< is there at once
    void Toggle();

private:
    void Refresh(bool animated);
};

} // namespace rvx
