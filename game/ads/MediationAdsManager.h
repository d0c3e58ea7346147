/// The same door to advertisements, with a mediation network behind it (IS_FORCE_SHOW_OSTRA_ADS). Who asks for one
/// doesn't notice. Plays' own banner, lying interstitials and those at the return to the program stay where they were.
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
    /// There are none: a rewarded video, which pays as soon as it was asked for.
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
