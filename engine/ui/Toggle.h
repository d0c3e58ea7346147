/// A switch that is on or off.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Control.h"

namespace engine {

class Toggle : public Control, public IPointerClick {
public:
    void Describe(Describer&);

    Ref<Object> onMark, offMark; ///< one is shown while it is on, the other while it is off
    Event<bool> changed;         ///< called when the player or code changes the state

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    /// Sets the state without calling `changed`.
    void ShowOn(bool on);

    void OnCreated() override { ShowOn(isOn); }
    void OnPointerClick(const PointerEvent&) override;

private:
    bool isOn = false;
};

} // namespace engine
