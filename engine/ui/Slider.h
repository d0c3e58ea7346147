/// A value that a finger chooses on a line.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"

namespace engine {

class Slider : public Control, public IPointerDrag {
public:
    void Describe(Describer&);

    bool vertical = false;
    bool wholeNumbers = false;
    float keyStep = 0;    ///< by which an arrow key changes it; 0: a twentieth of the way
    Ref<Object> handle;   ///< its middle stands at the value
    Ref<Object> fill;     ///< reaches from the lower end to the value
    Event<float> changed; ///< by a finger or by code, never for the same value

    float Value() const { return value; }
    void SetValue(float newValue);
    /// Without telling anybody.
    void ShowValue(float newValue);
    void SetMinValue(float newMin);
    /// A value beyond it becomes the largest.
    void SetMaxValue(float newMax);
    float NormalizedValue() const;
    float KeyStep() const;

    void OnCreated() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnDragged(const PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }
    bool TakesDrag(Vec2 way) const override;

private:
    float Allowed(float wanted) const;
    void Follow(const PointerEvent& event);
    void PlaceParts();

    float minValue = 0, maxValue = 1, value = 0;
};

} // namespace engine
