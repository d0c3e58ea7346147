/// Lets a thing on the stage glide to a lane of the notes, or to another thing.
#pragma once

#include "engine/motion/Ease.h"
#include "engine/object/Component.h"

namespace rvx {

class MoveToLane : public engine::Component {
public:
    void Describe(engine::Describer&);

    float timeMove = 0; ///< seconds
    engine::Ease ease = engine::Ease::Linear;
    engine::Vec3 isMoved{1, 0, 0}; ///< along which axes: those above 0

    void MoveToTarget(engine::Ref<engine::Object> target);
    void MoveToLaneX(int lane);

private:
    void GlideTo(engine::Vec3 place);
};

} // namespace rvx
