/*
 * Counts down on a panel and then asks AdsManager for a rewarded interstitial. The outcome is
 * raised as onAutoRun or onSkip.
 */
#include "game/ads/RewardFullAutoShow.h"

#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/ui/loading/AlphaLoading.h"

namespace rvx {

using namespace engine;

DESCRIBE(RewardFullAutoShow)
{
    FIELDS(onAutoRun, onSkip, txtCountDown)
    CALLABLE(Skip, ShowAdsReward)
}

void RewardFullAutoShow::OnEnabled()
{
    constexpr int Seconds = 3;
    txtCountDown->StartRun(Seconds, [this](bool) {
        ShowAdsReward();
        GetObject().SetActive(false);
    });
    // Checked after the start of the countdown, so that Skip can stop it. The panel then closes at
    // once and raises onSkip.
    if (!AdsManager::ins->IsRewardedInterstitialAdReady())
        Skip();
}

void RewardFullAutoShow::Skip()
{
    GetObject().SetActive(false);
    txtCountDown->Stop();
    onSkip.Raise();
}

void RewardFullAutoShow::ShowAdsReward()
{
    // Wraps each of the three answers, so that the loading screen is ended whatever the outcome.
    auto then = [this](std::function<void()> answer) {
        return OwnedCall(this, [answer = std::move(answer)] {
            answer();
            AlphaLoading::Instance()->EndLoading(0.5f);
        });
    };
    AdsManager::ins->ShowRewardedInterstitialAd(then([this] { onAutoRun.Raise(); }), then([this] { Skip(); }),
                                                then([this] { Skip(); }));
}

} // namespace rvx
