/// Draws one prize by weight, among those that the player doesn't own yet.
#pragma once

#include "game/progress/gacha/GachaMaster.h"

namespace rvx::GachaDrawer {

/// Returns the prizes that the player can win now. If the player owns all of them, returns them all: the reward system
/// pays coins instead.
std::vector<GachaRewardMaster*> Drawable(GachaMaster& gacha);
/// Returns null if no prize has a chance.
engine::AssetRef<RewardData> Draw(GachaMaster& gacha);

} // namespace rvx::GachaDrawer
