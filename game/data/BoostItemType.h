/// The items that help in a play. Stored keys hold these names.
#pragma once

#include <string_view>

namespace rvx {

enum class BoostItemType { Health, SpeedDown, SpeedUp, GhostTap, DuzorAvoz, Speed };

std::string_view NameOf(BoostItemType type);

} // namespace rvx
