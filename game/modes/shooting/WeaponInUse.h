/// Shows the weapon that the player has chosen, on the counter of the stall.
#pragma once

#include "engine/view/SpriteRenderer.h"

#include <vector>

namespace rvx {

class WeaponInUse : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::SpriteRef> weapons; ///< named by their ids; the first one is shown if nothing was chosen

    void OnStarted() override;
};

} // namespace rvx
