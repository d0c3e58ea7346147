/// The switch in a row of the settings. Changes the option that is stored under its key.
#pragma once

#include "game/ui/animation/CheckBoxAnimation.h"

#include <string>

namespace rvx {

class OptionSwitch : public CheckBoxAnimation {
public:
    void Describe(engine::Describer&);

    /// The key of a `StoredFlag`. If it is empty, the switch only changes its look, and another click handler must
    /// store the state.
    std::string key;

    void Turn();
    void ShowOption();

    void OnEnabled() override { ShowOption(); }
};

} // namespace rvx
