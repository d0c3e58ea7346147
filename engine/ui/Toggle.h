/// Something that is on or off.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"

namespace engine {

class Toggle : public Control, public IPointerClick {
public:
    void Describe(Describer&);

    Ref<Object> onMark, offMark; ///< shown in one state each
    Event<bool> changed;         ///< by a finger or by code, never for the same state

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    /// Without telling anybody.
    void ShowOn(bool on);

    void OnCreated() override { ShowOn(isOn); }
    void OnPointerClick(const PointerEvent&) override;

private:
    bool isOn = false;
};

} // namespace engine
