/// Challenges in the mode in which notes rise.
#pragma once

#include "game/modes/challenge/ChallengePlay.h"
#include "game/modes/upwards/DTUGameController.h"

namespace rvx {

class DTUChallengeGameController : public ChallengePlay<DTUGameController> {
public:
    void Describe(engine::Describer&);
};

} // namespace rvx
