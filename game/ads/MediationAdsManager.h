/// Replaces AdsManager if IS_FORCE_SHOW_OSTRA_ADS is set, and uses a mediation service instead of a network. Callers
/// notice no difference. The banner for plays, and advertisements at the return to the program, still come from the
/// network.
#pragma once

#include "game/ads/AdsManager.h"
#include "game/ads/IMediationNetwork.h"

namespace rvx {

class MediationAdsManager : public AdsManager {
public:
    void Describe(engine::Describer&);

    void OnCreated() override;
    void OnPaused(bool isPaused) override { mediation->OnApplicationPause(isPaused); }
    void Init(bool) override;

    void RunOnMainThread(std::function<void()> action) override;
    void RequestInterstitial() override;
    void RequestRewardedVideo() override;
    void RequestRewardedInterstitial() override { RequestRewardedVideo(); }
    void RequestBanner() override { mediation->LoadBanner(); }
    bool IsInterstitialReady() override { return mediation->IsInterstitialReady(); }
    bool IsRewardedVideoReady() override { return mediation->IsRewardedVideoAvailable(); }
    bool IsRewardedVideoUnavailable() override { return !mediation->IsRewardedVideoAvailable(); }
    bool IsRewardedInterstitialAdReady() override { return IsRewardedVideoReady(); }
    void ShowInterstitial() override { mediation->ShowInterstitial(); }
    void ShowRewardedVideo() override { mediation->ShowRewardedVideo(); }
    /// The service has no rewarded interstitials. Shows a rewarded video instead, and gives the reward at once.
    void ShowRewardedInterstitial() override;
    void ShowBanner() override;
    void HideBanner() override { mediation->HideBanner(); }
    float GetBannerWidth() override { return mediation->DeviceScreenWidth(); }
    float GetBannerHeight() override;

private:
    MediationEvents Events();

    engine::Ref<IMediationNetwork> mediation;
};

} // namespace rvx
