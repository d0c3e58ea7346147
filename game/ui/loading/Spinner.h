/// Turns a picture at a steady speed.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class Spinner : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> Progress;
    float RotationSpeed = 100; ///< degrees in a second

    void OnFrame() override;
};

} // namespace rvx
