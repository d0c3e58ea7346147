/// A stick that follows a finger around its middle, or the arrow keys.
#pragma once

#include "engine/ui/Control.h"

namespace engine {

class Joystick : public Control, public IPointerDrag {
public:
    void Describe(Describer&);

    Ref<Object> knob;
    float radius = 0; ///< units of the way to a full push; 0: half the width of the element

    float Horizontal() const { return push.x; } ///< -1..1, 0 when nobody holds it
    float Vertical() const { return push.y; }

    void OnFrame() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnDragged(const PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }
    void OnDisabled() override { Push({}); }

private:
    void Follow(const PointerEvent& event);
    void Push(Vec2 newPush);
    float Reach() const;

    Vec2 push;
    bool isHeldByKeys = false;
};

} // namespace engine
