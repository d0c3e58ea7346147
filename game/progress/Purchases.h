/// The one place where coins are spent.
#pragma once

#include <functional>

namespace rvx {

/// Whether it is the player's afterwards: bought, or owned before, which costs nothing. Who has too few coins is told.
bool BuyForCoins(int price, bool isOwned, const std::function<void()>& give);

} // namespace rvx
