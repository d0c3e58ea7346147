/// Draws one prize of a machine by weight, among those that the player can still get.
#pragma once

#include "game/progress/gacha/GachaMaster.h"

namespace rvx::GachaDrawer {

/// None when nothing in it has a chance. When the player has everything, any: the reward system pays coins for it.
engine::AssetRef<RewardData> Draw(GachaMaster& gacha);

} // namespace rvx::GachaDrawer
