/// Shows where a scroll view stands, and moves it. Its handle lies in the bar's own rectangle. Hidden while there is
/// nothing to scroll.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"

namespace engine {

class Scrollbar : public Control, public IPointerDrag {
public:
    void Describe(Describer&);

    Ref<Object> handle;
    bool vertical = true;
    Event<float> moved; ///< by a finger, not by the scroll view

    /// `share` is the part of the content that can be seen.
    void Show(float position, float share);
    float Position() const { return position; } ///< 0 = left or bottom

    void OnPointerDown(const PointerEvent&) override;
    void OnDragged(const PointerEvent&) override;
    bool DragsAtOnce() const override { return true; }

private:
    float PartAt(const PointerEvent& event) const;
    void MoveTo(float newPosition);

    float position = 0, share = 1, grip = 0;
};

} // namespace engine
