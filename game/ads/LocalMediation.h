/// Mediation without a service: uses the network on the same object, which is usually LocalAds.
#pragma once

#include "engine/object/Component.h"
#include "game/ads/AdsNetwork.h"
#include "game/ads/IMediationNetwork.h"

namespace rvx {

class LocalMediation : public engine::Component, public IMediationNetwork {
public:
    void Describe(engine::Describer&);

    void Init(const std::string& appKey, MediationEvents events) override;
    void LoadInterstitial() override;
    // False until a load has succeeded. With LocalAds it is false again as soon as the
    // advertisement has been shown, until the next load.
    bool IsInterstitialReady() const override { return interstitial && interstitial->CanShow(); }
    // Requires a loaded advertisement, so ask IsInterstitialReady first.
    void ShowInterstitial() override { interstitial->Show(); }
    void LoadRewardedVideo() override;
    bool IsRewardedVideoAvailable() const override { return rewarded && rewarded->CanShow(); }
    // Requires a loaded advertisement, like ShowInterstitial.
    void ShowRewardedVideo() override { rewarded->Show(); }
    void LoadBanner() override;
    void DisplayBanner() override;
    void HideBanner() override;
    float DeviceScreenWidth() const override;
    void OnApplicationPause(bool) override {}

private:
    // Set by Init; the loading functions need it.
    engine::Ref<IAdsNetwork> network;
    MediationEvents events;
    std::shared_ptr<FullScreenAd> interstitial, rewarded;
    // Null until the first LoadBanner, and set from then on even if the banner fails to load.
    std::shared_ptr<BannerView> banner;
};

} // namespace rvx
