/// The interface to a service that chooses among several networks for each request. It keeps one interstitial and one
/// rewarded video itself, and reports what happens to them.
#pragma once

#include <functional>
#include <string>

namespace rvx {

/// Callbacks for reports. They must not be called during a call to the service.
struct MediationEvents {
    using Call = std::function<void()>;
    using Failure = std::function<void(const std::string& error)>;

    Call initialised;
    Call bannerLoaded, bannerClicked;
    Failure bannerLoadFailed;
    Call interstitialClosed;
    Failure interstitialLoadFailed, interstitialShowFailed;
    Call rewarded; ///< called before rewardedClosed
    Call rewardedClosed;
    Failure rewardedUnavailable, rewardedShowFailed;
};

class IMediationNetwork {
public:
    virtual ~IMediationNetwork() = default;
    virtual void Init(const std::string& appKey, MediationEvents events) = 0;

    virtual void LoadInterstitial() = 0;
    virtual bool IsInterstitialReady() const = 0;
    virtual void ShowInterstitial() = 0;

    virtual void LoadRewardedVideo() = 0;
    virtual bool IsRewardedVideoAvailable() const = 0;
    virtual void ShowRewardedVideo() = 0;

    virtual void LoadBanner() = 0; ///< at the bottom, as wide as the screen
    virtual void DisplayBanner() = 0;
    virtual void HideBanner() = 0;
    virtual float DeviceScreenWidth() const = 0; ///< pixels

    virtual void OnApplicationPause(bool isPaused) = 0;
};

} // namespace rvx
