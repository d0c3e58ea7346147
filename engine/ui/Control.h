/// Base class of elements that can be pressed. Shows by colours or other sprites whether the control is disabled or
/// pressed.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

/// Colours that are multiplied with that of the control's graphic.
struct ControlColors {
    void Describe(Describer&);
    Color normal, pressed{0.82f, 0.82f, 0.86f, 1}, disabled{0.6f, 0.6f, 0.65f, 0.8f};
};

class Control : public Component, public IPointerDown, public IPointerUp {
public:
    void Describe(Describer&);

    bool interactable = true; ///< a disabled control still keeps touches from the elements behind it
    Ref<Graphic> graphic;     ///< shows the state; null for the one on the same object
    ControlColors colors;
    SpriteRef pressedSprite, disabledSprite;
    Ref<Graphic> caption; ///< a text or an icon that is recoloured while the control is disabled
    Color disabledCaption{0.72f, 0.61f, 0.95f, 1};

    void SetInteractable(bool value) { interactable = value; }
    bool IsInteractable() const { return interactable && IsRunning(); }
    bool IsPressed() const { return fingersDown > 0; }
    /// Returns true if the control should have its pressed look.
    virtual bool LooksPressed() const { return IsPressed(); }

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

private:
    friend class Interface;

    void ShowState();

    int fingersDown = 0;
};

} // namespace engine
