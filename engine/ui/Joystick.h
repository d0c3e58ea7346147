/// A joystick that players move with a finger or with the arrow keys.
#pragma once

#include "engine/ui/Control.h"

namespace engine {

class Joystick : public Control, public IPointerDrag {
public:
    void Describe(Describer&);

    Ref<Object> knob;
    float radius = 0; ///< distance of a full push from the middle, in units; 0 for half the element's width

    float Horizontal() const { return push.x; } ///< -1 to 1; 0 if nobody holds the joystick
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
