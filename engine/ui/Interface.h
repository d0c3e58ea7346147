/// The interface layer's part in every frame: who is touched, what is arranged anew. Starts with the first canvas.
#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Pointer.h"

#include <array>

namespace engine {

class Interface {
public:
    static Interface& Get();

    /// The foremost first.
    void FindHits(Vec2 point, std::vector<Graphic*>& hits);
    bool HasPointer(int finger);
    /// What the finger came down on, while it is down and in the frame in which it goes up.
    Ref<Object> PressedBy(int finger) const { return fingers[size_t(finger)].target; }

    /// Whether an element is drawn over another one.
    static bool LiesBefore(const Component& element, const Component& other);
    /// Whether a window, or a screen, that takes all presses lies over an element.
    bool IsCovered(const Component& element);
    /// Whether there is any.
    bool HasCover() { return FindCover(); }
    /// Whether the window or screen that takes all presses has just come: nobody can have read it yet.
    bool HasNewCover();
    /// Whether a press is still meant for a window that has just closed: it reaches nothing behind it.
    bool IsLate() const;
    /// Whether what lies at a place takes a click: not when it has only just come there.
    bool TakesClick(Vec2 point);
    /// As a finger does that goes down and up on it.
    static void Click(const Ref<Object>& element);

private:
    struct Finger {
        Ref<Object> target;
        Ref<Object> press, click, drag; ///< who took what
        Vec2 pressed, last;
        long overFrame = -1; ///< the last one in which an element lay under it
        bool isLate = false; ///< meant for a window that has just closed
    };

    Interface();
    static void ContentChanged(Object& object, Transform::Change change);
    void HandleInput();
    void PrepareDrawing();

    void Handle(const Touch& touch, Finger& finger);
    void Press(Finger& finger, const PointerEvent& event);
    void Drag(Finger& finger, const PointerEvent& event);
    void Release(Finger& finger, const PointerEvent& event, bool cancelled);
    void Scroll();
    Graphic* Topmost(Vec2 point);
    Graphic* FindCover();
    void WatchCover();
    bool IsTooNew(const Object& taker, Vec2 point) const;

    std::array<Finger, Input::Fingers> fingers;
    std::vector<Graphic*> hits;
    Ref<Graphic> cover;    ///< the foremost element that takes all presses
    double covered = -1;   ///< when the last one came, in real time
    double uncovered = -1; ///< when the last one went
};

} // namespace engine
