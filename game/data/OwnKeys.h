/// Stored settings that only the game itself may read and change: accounts, coins, what was bought or unlocked.
#pragma once

#include <string_view>

namespace rvx {

bool IsOwnKey(std::string_view key);

} // namespace rvx
