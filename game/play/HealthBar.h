/// Shows how much health the player has left, between the icons of the two singers.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class HealthBar : public engine::Component {
public:
    /// Draws it anew: the fill, the icons and colours of those who sing at present, and the number.
    virtual void UpdateBar(bool isAnimated) = 0;
};

} // namespace rvx
