/*
 * Turns a position and a visible share into anchors of the handle, and a finger's place on the bar
 * back into a position. A finger moves nothing here by itself: it only calls `moved`, and the
 * handle follows once the listener has scrolled and calls Show.
 */
#include "engine/ui/Scrollbar.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"

namespace engine {

DESCRIBE(Scrollbar)
{
    NEEDS_RECT()
    BASES(Control, IPointerDrag)
    FIELDS(handle, vertical, moved)
}

constexpr float SmallestShare = 0.08f; // a smaller handle would be hard to touch

void Scrollbar::Show(float newPosition, float newShare)
{
    position = newPosition;
    share = std::clamp(newShare, SmallestShare, 1.0f);
    GetObject().SetActive(newShare < 1);
    if (!handle)
        return;
    // With a position of 0.5 and a share of 0.2, the handle reaches from 0.4 to 0.6.
    const float from = Clamp01(position) * (1 - share);
    RectShape shape = handle->transform.Shape() ? *handle->transform.Shape() : RectShape{};
    shape.anchorMin = vertical ? Vec2{0, from} : Vec2{from, 0};
    shape.anchorMax = vertical ? Vec2{1, from + share} : Vec2{from + share, 1};
    shape.anchoredPosition = shape.sizeDelta = {};
    handle->transform.SetShape(shape);
}

/// Returns where a finger lies along the bar: 0 at its left or lower end, 1 at the other one.
float Scrollbar::PartAt(const PointerEvent& event) const
{
    const Vec2 point = Canvas::ToLocal(GetObject(), event.position);
    const Rect own = GetTransform().LocalRect();
    return vertical ? (point.y - own.y) / own.height : (point.x - own.x) / own.width;
}

void Scrollbar::OnPointerDown(const PointerEvent& event)
{
    Control::OnPointerDown(event);
    const float from = Clamp01(position) * (1 - share), part = PartAt(event);
    const bool isOnHandle = part >= from && part <= from + share;
    // On the handle, the finger keeps its distance from the handle's start, so that nothing jumps.
    // Elsewhere the handle's middle comes to the finger.
    grip = isOnHandle ? part - from : share / 2;
    if (!isOnHandle)
        MoveTo(part);
}

void Scrollbar::OnDragged(const PointerEvent& event) { MoveTo(PartAt(event)); }

void Scrollbar::MoveTo(float part)
{
    // A share of 1 would make the divisor below zero.
    if (!IsInteractable() || share >= 1)
        return;
    moved(Clamp01((part - grip) / (1 - share)));
}

} // namespace engine
