/// The items that a won song brings, for the machines that are open.
#pragma once

#include "game/progress/rewards/ItemMaster.h"

#include <memory>
#include <vector>

namespace rvx {

/// Draws some and gives them to the player.
std::vector<std::shared_ptr<GachaItemData>> GrantSongItems();

} // namespace rvx
