/// Runs the interface in each frame: sends touches to elements, and arranges elements before they are drawn. Created
/// with the first canvas.
#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Pointer.h"

#include <array>

namespace engine {

class Interface {
public:
    static Interface& Get();

    /// Finds the elements at a point of the screen that take touches, the foremost first.
    void FindHits(Vec2 point, std::vector<Graphic*>& hits);
    bool HasPointer(int finger);
    /// Returns the object that the finger hit when it last went down, or null if it hit none.
    Ref<Object> PressedBy(int finger) const { return fingers[size_t(finger)].target; }

    /// Returns true if the element is drawn in front of the other one.
    static bool LiesBefore(const Component& element, const Component& other);
    /// Returns true if the element lies behind a dialog or a screen that takes all presses.
    bool IsCovered(const Component& element);
    /// Returns the foremost element that took all presses when the last frame was drawn, such as the shade of a dialog,
    /// or null.
    Ref<Graphic> Cover() const { return cover; }
    /// Returns true if any dialog or screen takes all presses.
    bool HasCover() { return FindCover(); }
    /// Returns true if the dialog or screen that takes all presses has just appeared, so that the player can't have
    /// read it yet.
    bool HasNewCover();
    /// Returns true for a short time after a dialog has closed. Presses are ignored then, because they were probably
    /// meant for the dialog.
    bool HasDialogJustClosed() const;
    /// Returns false if a click at this point would be ignored, because the element there has just appeared or a dialog
    /// has just closed.
    bool TakesClick(Vec2 point);
    /// Clicks an element as a tap would.
    static void Click(const Ref<Object>& element);

private:
    struct Finger {
        Ref<Object> target;
        Ref<Object> press, click, drag; ///< the objects that received each event
        Vec2 pressed, last;
        long overFrame = -1; ///< the last frame in which an element lay under the finger
        bool isLate = false; ///< the press was probably meant for a dialog that has just closed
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
    double covered = -1;   ///< when the last cover appeared, in real time
    double uncovered = -1; ///< when the last cover disappeared
};

} // namespace engine
