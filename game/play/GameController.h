/// Runs the play of a song.
#pragma once

#include "game/play/BPMTick.h"
#include "game/play/HealthBar.h"

namespace rvx {

class GameController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<BPMTick> musicController; ///< the song's clock
    engine::Ref<HealthBar> healthBar;
};

} // namespace rvx
