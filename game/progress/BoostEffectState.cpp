#include "game/progress/BoostEffectState.h"

#include "game/data/GameConfig.h"

namespace rvx {

float BoostEffectState::GetHealthRate() { return isHealthBoost ? GameConfig::BOOST_HEALTH_RATE : 1; }

void BoostEffectState::ResetBoosts()
{
    for (bool* boost :
         {&isHealthBoost, &isSpeedDownBoost, &isSpeedUpBoost, &isGhostTapBoost, &isDuzorAvozBoost, &isSpeedBoost})
        *boost = false;
    speedBoostRate = 1;
}

} // namespace rvx
