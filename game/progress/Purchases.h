/// The one place where coins are spent.
#pragma once

#include "engine/object/Managed.h"

#include <functional>
#include <string_view>

namespace rvx {

/// Whether it is the player's afterwards: bought, or owned before, which costs nothing. Who has too few coins is told.
bool BuyForCoins(int price, bool isOwned, const std::function<void()>& give);
/// Coins don't come back, so a press on a price only asks; "Yes" buys, while the buyer is there. `question` is English
/// and has a place for the price. Who has too few coins is told at once.
void AskToBuy(std::string_view name, std::string_view question, int price, engine::Ref<engine::Managed> buyer,
              std::function<void()> buy);

} // namespace rvx
