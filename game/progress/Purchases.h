/// Buys things for coins. The game spends the player's coins nowhere else.
#pragma once

#include "engine/object/Managed.h"

#include <functional>
#include <string_view>

namespace rvx {

/// Takes the price, calls `give` and saves both. Returns true if the player owns the thing afterwards. If `isOwned` is
/// true, does nothing and returns true. If the player has too few coins, shows a message and returns false.
bool BuyForCoins(int price, bool isOwned, const std::function<void()>& give);
/// Asks the player before something is bought, because coins aren't refunded. "Yes" calls `buy` if the buyer still
/// exists. `question` is an English text with a placeholder for the price. If the player has too few coins, shows a
/// message instead of the question.
void AskToBuy(std::string_view name, std::string_view question, int price, engine::Ref<engine::Managed> buyer,
              std::function<void()> buy);

} // namespace rvx
