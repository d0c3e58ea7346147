/// Hides the mouse pointer during a song when it hasn't moved for a while, because it would cover notes. Shows it again
/// when it moves.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace rvx {

class RestingPointer : public engine::Component {
public:
    void Describe(engine::Describer&);

    float seconds = 1.5f; ///< time without movement before the pointer is hidden

    void OnFrame() override;
    void OnDisabled() override;

private:
    engine::Vec2 place;
    double movedAt = 0;
};

} // namespace rvx
