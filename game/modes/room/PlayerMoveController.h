/// Moves an object in the direction of a joystick, within a rectangle. The speed doesn't depend on how far the stick is
/// pushed.
#pragma once

#include "engine/ui/Joystick.h"

namespace rvx {

class PlayerMoveController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Joystick> inputControl;
    engine::Ref<engine::Object> target;
    float moveSpeed = 5; ///< units in each frame, along the longer axis
    bool canMove = true;
    engine::Ref<engine::Object> boundaryTransform1, boundaryTransform2; ///< lower left, upper right

    void OnFrame() override;

private:
    engine::Vec2 GetMoveDirection() const;
};

} // namespace rvx
