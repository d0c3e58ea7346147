/// Runs the play of a song.
#pragma once

#include "game/play/HealthBar.h"
#include "game/play/music/BPMTick.h"

namespace rvx {

class GameController : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { THIS = this; }

    static inline engine::Ref<GameController> THIS; ///< of the play that is going on

    engine::Ref<BPMTick> musicController; ///< the song's clock
    engine::Ref<HealthBar> healthBar;
};

} // namespace rvx
