/// Challenges in the shooting mode.
#pragma once

#include "game/modes/challenge/ChallengePlay.h"
#include "game/modes/shooting/ShottingGameController.h"

namespace rvx {

class ShootingChallengeGameController : public ChallengePlay<ShottingGameController> {
public:
    void Describe(engine::Describer&);
    void OnFirstFrame() override;
};

} // namespace rvx
