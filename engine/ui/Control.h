/// Base of what can be pressed. Shows by colour, or by other sprites, whether it can be used and whether it is held.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

/// Multiplied with the colour of the control's graphic.
struct ControlColors {
    void Describe(Describer&);
    Color normal, pressed{0.82f, 0.82f, 0.86f, 1}, disabled{0.6f, 0.6f, 0.65f, 0.8f};
};

class Control : public Component, public IPointerDown, public IPointerUp {
public:
    void Describe(Describer&);

    bool interactable = true; ///< one that isn't still keeps touches from what lies behind it
    Ref<Graphic> graphic;     ///< shows the state; none: the one on the same object
    ControlColors colors;
    SpriteRef pressedSprite, disabledSprite;
    Ref<Graphic> caption; ///< its text or icon takes another colour while it can't be used
    Color disabledCaption{0.72f, 0.61f, 0.95f, 1};

    void SetInteractable(bool value) { interactable = value; }
    bool IsInteractable() const { return interactable && IsRunning(); }
    bool IsPressed() const { return fingersDown > 0; }
    /// Shows the look of a pressed one.
    virtual bool LooksPressed() const { return IsPressed(); }

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

private:
    friend class Interface;

    void ShowState();

    int fingersDown = 0;
};

} // namespace engine
