/// Shows a part of a larger element, which players move by dragging. Everything outside the view is cut off.
///
///     Songs  anchors=fill
///         +ScrollView  content=Songs/Rows  verticalBar=Bar
///         Rows  anchors=top-wide  pivot=top  size=[0 3000]
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/ui/Pointer.h"

namespace engine {

class Scrollbar;

class ScrollView : public Component, public IPointerDrag, public IPointerScroll {
public:
    void Describe(Describer&);

    Ref<Object> content;
    bool horizontal = false, vertical = true; ///< may change at any time
    bool elastic = true;                      ///< the content can be pulled a little beyond its ends
    float inertia = 0.135f;                   ///< the part of its speed that is left after a second; 0 stops at once
    float wheelStep = 120;                    ///< in units
    Ref<Scrollbar> horizontalBar, verticalBar;
    Event<Vec2> changed; ///< called with the position when the content has moved, also if code moved it

    /// Returns 0 to 1: horizontally 0 is the left end, vertically 1 is the top. Exceeds this range while the content is
    /// pulled beyond an end.
    Vec2 Position() const { return position; }
    float VerticalPosition() const { return position.y; }
    void SetPosition(Vec2 value);
    void SetHorizontalPosition(float value) { SetPosition({value, position.y}); }
    void SetVerticalPosition(float value) { SetPosition({position.x, value}); }

    /// Returns by how many units the content is larger than the view.
    Vec2 Hidden() const;
    /// Returns how far the content is scrolled, in units from its left and upper end.
    Vec2 Offset() const;
    void SetOffset(Vec2 offset);
    bool IsMoving() const { return isDragged || speed != Vec2{}; }
    void Stop() { speed = {}; }

    void OnCreated() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void OnDragStarted(const PointerEvent&) override;
    void OnDragged(const PointerEvent&) override;
    void OnDragEnded(const PointerEvent&) override;
    bool TakesDrag(Vec2 way) const override;
    void OnScrolled(const PointerEvent&) override;

private:
    Rect ContentRect() const;
    Vec2 Overshoot(Vec2 offset) const;
    void Glide(float seconds);
    void ReportMotion();

    Vec2 position{0, 1};
    Vec2 reportedOffset, reportedHidden{-1, -1}; ///< -1 until the first report
    Vec2 speed;                                  ///< in units per second, in the direction of the offset
    Vec2 lastOffset;
    Vec2 grabbedOffset, grabbedPoint;
    int finger = -1;
    bool isDragged = false;
};

} // namespace engine
