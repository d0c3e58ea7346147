#include "game/progress/Purchases.h"

#include "engine/base/Settings.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/PlayerInfoController.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

bool BuyForCoins(int price, bool isOwned, const std::function<void()>& give)
{
    if (isOwned)
        return true;
    if (PlayerDataPrefs::GetPlayerCoin() < price) {
        TellPlayer("Not enough coin!");
        return false;
    }
    PlayerDataPrefs::SubtractPlayerCoin(price); // what saves the goods saves this, too
    give();
    engine::StoredSettings().Save();
    PlayerInfoController::Instance().UpdatePlayerCoin();
    return true;
}

} // namespace rvx
