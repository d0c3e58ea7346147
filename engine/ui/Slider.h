/// Lets the player choose a value along a line.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"

namespace engine {

class Slider : public Control, public IPointerDrag {
public:
    void Describe(Describer&);

    bool vertical = false;
    bool wholeNumbers = false;
    float keyStep = 0;    ///< by how much an arrow key changes the value; 0 for a twentieth of the range
    Ref<Object> handle;   ///< its middle lies at the value
    Ref<Object> fill;     ///< reaches from the lower end to the value
    Event<float> changed; ///< called when the player or code sets another value

    float Value() const { return value; }
    void SetValue(float newValue);
    /// Sets the value without calling `changed`.
    void ShowValue(float newValue);
    void SetMinValue(float newMin);
    /// If the value is larger, it becomes the new maximum.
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
