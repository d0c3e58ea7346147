/// What lies over the play of somebody who only tries a singer.
#pragma once

#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"

namespace rvx {

class CharacterTestGameUI : public GameUI {
public:
    void Describe(engine::Describer&);

protected:
    /// There are no misses to tell of.
    const char* InfoPattern() const override { return "{4} | Speed:x{5:0.#}\n Score:{0} | Accuracy:{2}%"; }
};

/// Nobody's health changes.
class CharacterTestHealthBar : public HealthBar {
public:
    void Describe(engine::Describer&);

    void UpdateBar(bool) override {}
};

} // namespace rvx
