/// What fingers do to the interface. A component that wants to know of them derives from one of these interfaces. The
/// nearest element from the touched one upwards that listens gets the event: all its components hear it.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Object.h"

#include <vector>

namespace engine {

class Graphic;

struct PointerEvent {
    int finger = 0;
    Vec2 position; ///< pixels of the screen
    Vec2 pressed;  ///< where it came down
    Vec2 moved;    ///< since the last event
    float wheel = 0;
    Ref<Object> target; ///< the touched element itself
};

class IPointerDown {
public:
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const PointerEvent&) = 0;
};

/// Whoever took the press is told of its end, wherever the finger is then.
class IPointerUp {
public:
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(const PointerEvent&) = 0;
};

/// A tap: down and up on the same element, without a drag that somebody else took.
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
    /// Else the finger must have moved some way, so that a tap may tremble.
    virtual bool DragsAtOnce() const { return false; }
    /// Of a drag that isn't taken the next element upwards is asked.
    virtual bool TakesDrag(Vec2 way) const { return way != Vec2{}; }
};

class IPointerScroll {
public:
    virtual ~IPointerScroll() = default;
    virtual void OnScrolled(const PointerEvent&) = 0;
};

/// Whether an element lies under this finger, or lay there before the events of this frame: a tap that closes a window
/// is not for what lies behind it. False when no such finger is on the screen.
bool PointerOverUi(int finger);
/// The elements under a point of the screen that take touches, from the front to the back.
std::vector<Ref<Graphic>> UiHits(Vec2 point);

} // namespace engine
