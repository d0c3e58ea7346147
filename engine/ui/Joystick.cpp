/*
 * Keeps one push vector, at most 1 long, that fingers and arrow keys both write through Push,
 * which also moves the knob. Keys are polled in each frame and give way to a finger.
 */
#include "engine/ui/Joystick.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"

namespace engine {

DESCRIBE(Joystick)
{
    NEEDS_RECT()
    BASES(Control, IPointerDrag)
    FIELDS(knob, radius)
}

// The minimum of 1 keeps Follow from dividing by zero when the element has no width.
float Joystick::Reach() const { return radius > 0 ? radius : std::max(1.0f, GetTransform().Size().x / 2); }

void Joystick::Push(Vec2 newPush)
{
    push = newPush;
    if (knob)
        knob->transform.SetLocalPosition({GetTransform().LocalRect().Center() + push * Reach()});
}

void Joystick::Follow(const PointerEvent& event)
{
    if (!IsInteractable())
        return;
    // With a reach of 100, a finger 50 to the right gives 0.5, and one 300 away is cut to 1.
    Vec2 way = (Canvas::ToLocal(GetObject(), event.position) - GetTransform().LocalRect().Center()) / Reach();
    Push(way.Length() > 1 ? way / way.Length() : way);
}

void Joystick::OnFrame()
{
    const auto between = [](int less, int more) {
        return float(Input::Get().IsHeld(more)) - float(Input::Get().IsHeld(less));
    };
    const Vec2 way{between(Key::Left, Key::Right), between(Key::Down, Key::Up)};
    const bool isMeant = way != Vec2{} && IsInteractable() && !IsPressed() && !Interface::Get().IsCovered(*this);
    // Once the keys are let go, this centres the knob a single time; doing so in each frame would
    // wipe out a finger's push.
    if (isMeant || isHeldByKeys)
        Push(isMeant ? way / way.Length() : Vec2{});
    isHeldByKeys = isMeant;
}

void Joystick::OnPointerDown(const PointerEvent& event)
{
    Control::OnPointerDown(event);
    Follow(event);
}

void Joystick::OnPointerUp(const PointerEvent& event)
{
    Control::OnPointerUp(event);
    Push({});
}

void Joystick::OnDragged(const PointerEvent& event) { Follow(event); }

} // namespace engine
