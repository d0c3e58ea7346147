/// Touch events of the interface. A component receives them if it derives from one of these interfaces. An event goes
/// to the nearest element with such a component, from the touched one upwards. All enabled components of that element
/// receive it.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Object.h"

#include <vector>

namespace engine {

class Graphic;

struct PointerEvent {
    int finger = 0;
    Vec2 position; ///< pixels of the screen
    Vec2 pressed;  ///< where the finger went down
    Vec2 moved;    ///< since the last event
    float wheel = 0;
    Ref<Object> target; ///< the touched element itself
};

class IPointerDown {
public:
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const PointerEvent&) = 0;
};

/// Sent to the element that received the press, even if the finger is lifted elsewhere.
class IPointerUp {
public:
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(const PointerEvent&) = 0;
};

/// A tap: the finger goes down and up on the same element, and no other element takes a drag in between.
class IPointerClick {
public:
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const PointerEvent&) = 0;
};

class IPointerDrag {
public:
    virtual ~IPointerDrag() = default;
    virtual void OnDragStarted(const PointerEvent&) {}
    virtual void OnDragged(const PointerEvent&) = 0;
    virtual void OnDragEnded(const PointerEvent&) {}
    /// If true, a drag begins with the first movement. Otherwise it begins after a short distance, so that a finger may
    /// move a little during a tap.
    virtual bool DragsAtOnce() const { return false; }
    /// Returns true if the element takes a drag in this direction. If it doesn't, the next element upwards is asked.
    virtual bool TakesDrag(Vec2 way) const { return way != Vec2{}; }
};

class IPointerScroll {
public:
    virtual ~IPointerScroll() = default;
    virtual void OnScrolled(const PointerEvent&) = 0;
};

/// Returns true if an element lies under this finger, or did so before the events of this frame, so that a tap that
/// closes a dialog doesn't count for what lies behind it. Returns false if there is no such finger on the screen.
bool PointerOverUi(int finger);
/// Returns the elements under a point of the screen that take touches, the foremost first.
std::vector<Ref<Graphic>> UiHits(Vec2 point);

} // namespace engine
