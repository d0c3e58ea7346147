/// What lies over the play of somebody who only tries a singer.
#pragma once

#include "game/play/hud/HealthBar.h"

namespace rvx {

/// Nobody's health changes.
class CharacterTestHealthBar : public HealthBar {
public:
    void Describe(engine::Describer&);

    void UpdateBar(bool) override {}
};

} // namespace rvx
