/// Shows the position of a scroll view, and moves it. The handle lies in the bar's own rectangle. The bar is hidden
/// while there is nothing to scroll.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"

namespace engine {

class Scrollbar : public Control, public IPointerDrag {
public:
    void Describe(Describer&);

    Ref<Object> handle;
    bool vertical = true;
    Event<float> moved; ///< called when a finger moves the bar, not when the scroll view moves

    /// Shows the position of the view. `share` is the visible part of the content.
    void Show(float position, float share);
    float Position() const { return position; } ///< 0 is left or bottom

    void OnPointerDown(const PointerEvent&) override;
    void OnDragged(const PointerEvent&) override;
    bool DragsAtOnce() const override { return true; }

private:
    float PartAt(const PointerEvent& event) const;
    void MoveTo(float newPosition);

    float position = 0, share = 1, grip = 0;
};

} // namespace engine
