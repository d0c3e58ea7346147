/// The switch in a row of the settings. It turns over the option that is stored under its key.
#pragma once

#include "game/ui/animation/CheckBoxAnimation.h"

#include <string>

namespace rvx {

class OptionSwitch : public CheckBoxAnimation {
public:
    void Describe(engine::Describer&);

    std::string key; ///< of a `StoredFlag`. Without one it only turns, and whoever follows the click keeps the state

    void Turn();
    void ShowOption();

    void OnEnabled() override { ShowOption(); }
};

} // namespace rvx
