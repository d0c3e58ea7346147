/// Moves an object of the stage smoothly to a lane of the notes, or to another object.
#pragma once

#include "engine/motion/Ease.h"
#include "engine/object/Component.h"

namespace rvx {

class MoveToLane : public engine::Component {
public:
    void Describe(engine::Describer&);

    float timeMove = 0; ///< seconds
    engine::Ease ease = engine::Ease::Linear;
    engine::Vec3 isMoved{1, 0, 0}; ///< moves along the axes with a value above 0

    void MoveToTarget(engine::Ref<engine::Object> target);
    void MoveToLaneX(int lane);

private:
    void GlideTo(engine::Vec3 place);
};

} // namespace rvx
