/// Size and place of a character on the weapon selection. That screen only tests whether its character has one.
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
