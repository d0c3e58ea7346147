/// The display while the player tries a singer.
#pragma once

#include "game/play/hud/HealthBar.h"

namespace rvx {

/// A health bar that never changes.
class CharacterTestHealthBar : public HealthBar {
public:
    void Describe(engine::Describer&);

    void UpdateBar(bool) override {}
};

} // namespace rvx
