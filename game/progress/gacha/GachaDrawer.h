/// Draws one prize of a machine by weight.
#pragma once

#include "game/progress/gacha/GachaMaster.h"

namespace rvx::GachaDrawer {

/// None when nothing in it has a chance.
engine::AssetRef<RewardData> Draw(GachaMaster& gacha);
void CalculateProbabilities(GachaMaster& gacha);

} // namespace rvx::GachaDrawer
