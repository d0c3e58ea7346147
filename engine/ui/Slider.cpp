/*
 * Keeps a value within its range and shows it through the anchors of the handle and the fill.
 * Touches and code both pass through SetValue, which limits the value, places the parts, and calls
 * `changed` only if the limited value is a new one.
 */
#include "engine/ui/Slider.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"

namespace engine {

DESCRIBE(Slider)
{
    NEEDS_RECT()
    BASES(Control, IPointerDrag)
    FIELDS(minValue, maxValue, value, vertical, wholeNumbers, keyStep, handle, fill, changed)
    CALLABLE(SetValue, SetMinValue, SetMaxValue)
}

void Slider::OnCreated() { PlaceParts(); }

float Slider::Allowed(float wanted) const
{
    // Rounding comes before the limits, so a limit that isn't whole can still result: with a
    // maximum of 2.5, 2.6 becomes 3 and then 2.5.
    if (wholeNumbers)
        wanted = std::round(wanted);
    return std::min(std::max(minValue, wanted), maxValue); // in this order, NaN becomes the smallest value
}

void Slider::ShowValue(float newValue)
{
    value = Allowed(newValue);
    PlaceParts();
}

void Slider::SetValue(float newValue)
{
    const float old = value;
    ShowValue(newValue);
    if (value != old)
        changed(value);
}

void Slider::SetMinValue(float newMin)
{
    minValue = newMin;
    // Even if the value stays the same, its place within the range changes, so the parts must be
    // placed again.
    SetValue(value);
}

void Slider::SetMaxValue(float newMax)
{
    maxValue = newMax;
    SetValue(value);
}

float Slider::NormalizedValue() const { return maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0; }

float Slider::KeyStep() const
{
    const float step = keyStep > 0 ? keyStep : (maxValue - minValue) / 20;
    // Without `keyStep`, a range of 0 to 5 gives 0.25. That rounds to 0, and a whole-number slider
    // would ignore the key without the minimum of 1.
    return wholeNumbers ? std::max(1.0f, std::round(step)) : step;
}

void Slider::PlaceParts()
{
    const float part = NormalizedValue();
    if (handle && handle->transform.Shape()) {
        RectShape shape = *handle->transform.Shape();
        (vertical ? shape.anchorMin.y : shape.anchorMin.x) = part;
        (vertical ? shape.anchorMax.y : shape.anchorMax.x) = part;
        handle->transform.SetShape(shape);
    }
    if (fill && fill->transform.Shape()) {
        RectShape shape = *fill->transform.Shape();
        (vertical ? shape.anchorMin.y : shape.anchorMin.x) = 0;
        (vertical ? shape.anchorMax.y : shape.anchorMax.x) = part;
        fill->transform.SetShape(shape);
    }
}

bool Slider::TakesDrag(Vec2 way) const
{
    // A drag across the line is refused, so that an element above, such as a scroll view, can take
    // it.
    return vertical ? std::abs(way.y) > std::abs(way.x) : std::abs(way.x) > std::abs(way.y);
}

void Slider::Follow(const PointerEvent& event)
{
    if (!IsInteractable())
        return;
    // The handle moves along its parent, which may be shorter than the element that takes the touches.
    const Object& line = handle ? *handle->Parent() : GetObject();
    const Vec2 point = Canvas::ToLocal(line, event.position);
    const Rect room = line.transform.LocalRect();
    // On a line from -100 to 100, a finger at -50 gives 0.25, which is 2 in a range of 1 to 5.
    const float part = vertical ? (point.y - room.y) / room.height : (point.x - room.x) / room.width;
    SetValue(Lerp(minValue, maxValue, Clamp01(part)));
}

void Slider::OnPointerDown(const PointerEvent& event)
{
    Control::OnPointerDown(event);
    Follow(event);
}

void Slider::OnDragged(const PointerEvent& event) { Follow(event); }

} // namespace engine
