/*
 * Displays what a play has earned and runs the single offer to multiply the coins. SetInfo starts
 * a slider that swings over the factors, and OnBoostCoin takes the factor shown at the press,
 * works out the extra coins and asks for the advertisement. Success pays them and raises
 * OnBoostCoinCallback, while failure or skipping restarts the slider for another try.
 * isWaitingForAd and isCoinBoosted together keep a second press from paying again.
 */
#include "game/progress/rewards/CoinRewardInfo.h"

#include "engine/app/Analytics.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/DataTransaction.h"
#include "game/progress/PlayerInfoController.h"
#include "game/progress/gacha/GachaController.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/ToastManager.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(CoinRewardInfo)
{
    FIELDS(coinText, boostCoinText, boostCoinText2, boostCoinButton, OnBoostCoinCallback, boostCoinSlider)
    FIELDS(listItemReward, listItemRewardIcon, listItemRewardNum, buttonGacha)
    RUNTIME(numCoin, numCoinBoosted, isCoinBoosted, coinTimes, lastSliderValue, isWaitingForAd)
    CALLABLE(OnBoostCoin, OpenLanterns)
}

/// Returns the factor at a position of the slider, 0 to 1.
static float RateAt(float value)
{
    const std::vector<float>& rates = GameConfig::LIST_COIN_BOOST_RATE_BY_ADS;
    if (rates.empty())
        return 1;
    // With five rates, 0.5 gives index 2. The end of the slider, 1, would give index 5, so it is
    // limited to 4.
    return rates[size_t(std::clamp(int(value * float(rates.size())), 0, int(rates.size()) - 1))];
}

void CoinRewardInfo::SetInfo(int coins, int times)
{
    coinTimes = times;
    // After a boost the coins are multiplied by the fixed rate of the configuration and not by the
    // slider's. At a rate of 1.5, 25 coins show as 37.
    if (isCoinBoosted)
        coins = ToInt(std::floor(GameConfig::COIN_BOOST_RATE_BY_ADS * float(coins)));
    numCoin = coins;
    coinText->SetText(std::to_string(numCoin));
    const bool isOffered = !isCoinBoosted && GameConfig::GET_MORE_COIN_BY_ADS_ENABLE >= 1;
    boostCoinButton->SetActive(isOffered);
    if (isOffered && !isWaitingForAd)
        StartBoostSlider();
}

void CoinRewardInfo::StartBoostSlider()
{
    // SetInfo can be called repeatedly, and an old endless tween would otherwise keep pulling at
    // the slider.
    KillTweens(boostCoinSlider);
    boostCoinSlider->SetValue(0);
    SlideTo(boostCoinSlider, 1, 1.5f).Ease(Ease::InOutSine).Loops(-1, Loop::BackAndForth).OnUpdate([this] {
        OnBoostSliderUpdate();
    });
}

void CoinRewardInfo::OnBoostSliderUpdate()
{
    const float value = boostCoinSlider->Value();
    if (value == lastSliderValue)
        return;
    // OnBoostCoin reads this value and not the slider, so that the player is paid by the factor on
    // the label.
    lastSliderValue = value;
    const std::string text = "x" + Text(RateAt(value));
    boostCoinText->SetText(text);
    boostCoinText2->SetText(text);
}

void CoinRewardInfo::OnBoostCoin()
{
    if (isWaitingForAd || isCoinBoosted)
        return;
    // The earned coins are already in the balance, so only the surplus counts: factor 3 on 25
    // coins gives 50 extra.
    numCoinBoosted = ToInt((RateAt(lastSliderValue) - 1) * float(numCoin));
    KillTweens(boostCoinSlider);
    if (!AdsManager::ins)
        return OnBoostCoinFail();

    // Set before the request, so that a reply that arrives during the call can clear it again.
    isWaitingForAd = true;
    // Players get the coins for a watched advertisement even if the screen was closed meanwhile.
    auto grant = [panel = Ref<CoinRewardInfo>(this), coins = numCoinBoosted] {
        // The panel may be gone by now, which is why the amount was copied into the lambda.
        if (panel)
            panel->isCoinBoosted = true;
        if (!DataTransaction::Instance().IsTestCase())
            PlayerDataPrefs::AddPlayerCoin(coins);
        StoredSettings().Save();
        PlayerInfoController::Instance().UpdatePlayerCoin();
        Analytics::Design("Coin:GetMore:WatchAds");
        if (panel)
            panel->OnBoostCoinSuccess();
    };
    AdsManager::ins->ShowRewardedAd({AdsManager::ins, grant}, {this, [this] { OnBoostCoinFail(); }},
                                    {this, [this] { OnBoostCoinSkip(); }}, true);
}

void CoinRewardInfo::OnBoostCoinSuccess()
{
    isWaitingForAd = false;
    boostCoinButton->SetActive(false);
    // numCoin stays the earned amount, and only the label shows the sum.
    coinText->SetText(std::to_string(numCoin + numCoinBoosted));
    if (Ref<CommonPopup> popup = CommonPopup::ins())
        popup->Hide();
    OnBoostCoinCallback();
}

void CoinRewardInfo::OnBoostCoinFail()
{
    TellNoAds();
    OnBoostCoinSkip();
}

void CoinRewardInfo::OnBoostCoinSkip()
{
    isWaitingForAd = false;
    StartBoostSlider();
}

void CoinRewardInfo::SetItemRewardInfo(const std::vector<std::shared_ptr<GachaItemData>>& items)
{
    // The three lists are read with the same index and need equal lengths. Slots without an item
    // are hidden, and items beyond the last slot aren't shown.
    for (size_t i = 0; i < listItemReward.size(); ++i) {
        listItemReward[i]->SetActive(i < items.size());
        if (i >= items.size())
            continue;
        listItemRewardIcon[i]->SetSprite(items[i]->itemMaster->icon);
        listItemRewardNum[i]->SetText("x" + std::to_string(items[i]->num));
    }
    if (buttonGacha)
        buttonGacha->SetActive(!items.empty());
}

void CoinRewardInfo::OpenLanterns()
{
    if (const Ref<GachaController> lanterns = FindFirst<GachaController>())
        lanterns->OnClickGachaButton();
}

} // namespace rvx
