/// Draws one prize by weight, among those that the player doesn't own yet.
#pragma once

#include "game/progress/gacha/GachaMaster.h"

namespace rvx::GachaDrawer {

/// Returns null if no prize has a chance. If the player owns all prizes, returns any of them: the reward system pays
/// coins instead.
engine::AssetRef<RewardData> Draw(GachaMaster& gacha);

} // namespace rvx::GachaDrawer
