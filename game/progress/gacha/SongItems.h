/// Gives the items that a won song pays for the lanterns.
#pragma once

#include "game/progress/rewards/ItemMaster.h"

#include <memory>
#include <vector>

namespace rvx {

/// Gives the player a random number of items for each active kind of lanterns. Returns what was given.
std::vector<std::shared_ptr<GachaItemData>> GrantSongItems();

} // namespace rvx
