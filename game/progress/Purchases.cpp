#include "game/progress/Purchases.h"

#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

/// Returns whether the player has enough coins. Shows a message if not.
static bool CanPay(int price)
{
    const bool can = PlayerDataPrefs::GetPlayerCoin() >= price;
    if (!can)
        TellPlayer("Not enough coin!");
    return can;
}

bool BuyForCoins(int price, bool isOwned, const std::function<void()>& give)
{
    if (isOwned)
        return true;
    if (!CanPay(price))
        return false;
    PlayerDataPrefs::SubtractPlayerCoin(price); // stored by the same Save as what was bought
    give();
    engine::StoredSettings().Save();
    PlayerInfoController::Instance().UpdatePlayerCoin();
    return true;
}

void AskToBuy(std::string_view name, std::string_view question, int price, engine::Ref<engine::Managed> buyer,
              std::function<void()> buy)
{
    if (CanPay(price))
        CommonPopup::ins()->Ask(name, engine::Format(Translated(question), price), buyer, std::move(buy));
}

} // namespace rvx
