/// The items that help the player during a song. Stored keys contain these names, so don't rename them.
#pragma once

#include <string_view>

namespace rvx {

enum class BoostItemType { Health, SpeedDown, SpeedUp, GhostTap, DuzorAvoz, Speed };

std::string_view NameOf(BoostItemType type);

} // namespace rvx
