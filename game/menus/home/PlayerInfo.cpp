/*
 * Shows the player's coins and grants more for a watched advertisement. A display registers with
 * PlayerInfoController for as long as it exists. The grant changes the stored values first and
 * then asks that controller for an update, so it needs no particular display. The number of grants
 * in a day is kept in PlayerDataPrefs, where it decides whether the button appears; it starts
 * again from 0 when a display starts on a new day.
 */
#include "game/menus/home/PlayerInfo.h"

#include "engine/app/Analytics.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/ads/LocalAds.h"
#include "game/core/GameClock.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/Age.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/rewards/CoinAnimationController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(PlayerInfo)
{
    FIELDS(coinText, getMoreCoinButton)
    CALLABLE(OnAddMoreCoin, UpdateCoinInfo)
}

static void ResetMoreCoinCountOnNewDay()
{
    const DateTime today = GameClock::Now();
    if (!IsNewDay(PlayerDataPrefs::GetLastGetMoreCoinDate(), today))
        return;
    // Count and date must change together: with the old date left in place, each further start on
    // the same day would reset the count again.
    PlayerDataPrefs::SetNumTimeGetMoreCoinByAdsInDay(0);
    PlayerDataPrefs::SetLastGetMoreCoinDate(today.Write(DateForm::Short));
}

void PlayerInfo::OnStarted()
{
    // Comes before the early return because OnDestroyed unregisters hidden displays too.
    PlayerInfoController::Instance().Register(this);
    const bool isShown = GameConfig::IS_COIN_SYSTEM_ENABLED >= 1;
    GetObject().SetActive(isShown);
    if (!isShown)
        return;
    ResetMoreCoinCountOnNewDay();
    UpdateCoinInfo();
}

void PlayerInfo::OnDestroyed() { PlayerInfoController::Instance().Unregister(this); }

void PlayerInfo::UpdateCoinInfo()
{
    // With a limit of 3, the button shows for counts 0 to 2 and is hidden from 3 on.
    getMoreCoinButton->SetActive(GameConfig::GET_MORE_COIN_BY_ADS_ENABLE >= 1 &&
                                 PlayerDataPrefs::GetNumTimeGetMoreCoinByAdsInDay() <
                                     GameConfig::NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY);
    // Announced coins are already in the stored sum but not yet shown: 120 stored with 20
    // announced gives 100.
    const int shown = PlayerDataPrefs::GetPlayerCoin() - CoinAnimationController::CountAnnounced();
    coinText->SetText(std::to_string(std::max(shown, 0)));
}

/// Gives the player the coins for an advertisement that was watched to its end. This doesn't need the PlayerInfo
/// object, because another screen may be open by then.
static void GrantCoins()
{
    PlayerDataPrefs::AddPlayerCoin(GameConfig::NUM_COIN_GET_MORE_BY_ADS);
    PlayerDataPrefs::SetNumTimeGetMoreCoinByAdsInDay(PlayerDataPrefs::GetNumTimeGetMoreCoinByAdsInDay() + 1);
    StoredSettings().Save();
    PlayerInfoController::Instance().UpdatePlayerCoin();
    CommonPopup::ins()->Hide();
    Analytics::Design("Coin:GetMore:WatchAds");
}

static void WatchForCoins()
{
    // A press while a rewarded advertisement is showing does nothing.
    if (!AdsManager::ins)
        TellNoAds();
    else if (!AdsManager::ins->isShowingRewardAds)
        AdsManager::ins->ShowRewardedAd(GrantCoins, TellNoAds, {}, true);
}

void PlayerInfo::OnAddMoreCoin()
{
    const char* offer = LocalAds::AreAll() ? "Have a look at one of our songs,\nand get {0} free coins."
                                           : "Get free {0} coins more by watch ads. \n Thank you for support us.";
    CommonPopup::ins()->Show(Translated("Get More Coins"),
                             Format(Translated(offer), GameConfig::NUM_COIN_GET_MORE_BY_ADS), Translated("Yes"),
                             {this, WatchForCoins}, Translated("No"), [] { CommonPopup::ins()->Hide(); });
}

} // namespace rvx
