/// The size and position of the weapon that a character holds on the weapon selection screen.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class PlayerProperty : public engine::Component {
public:
    void Describe(engine::Describer&);

    float scale = 1;
    engine::Vec3 offsetPosition;
};

} // namespace rvx
