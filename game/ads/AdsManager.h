/// Shows the game's advertisements: rewarded ones, interstitials with some time between them, and banners. Loads them
/// in advance, and tells the callers how each one ended.
///
///     AdsManager::ins->ShowRewardedAd({this, [this] { Unlock(); }}, {this, [] { ShowNoAds(); }}, {}, true);
#pragma once

#include "engine/base/Dates.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "game/ads/AdsNetwork.h"
#include "game/ui/OwnedCall.h"

#include <functional>
#include <memory>
#include <string>

namespace rvx {

/// Is called before each interstitial that a screen shows, and counts them.
class IAdWatchTrack {
public:
    virtual ~IAdWatchTrack() = default;
    /// Must call `goOn` exactly once, during this call or later.
    virtual void OnWatchAd(std::function<void()> goOn) = 0;
    virtual void CountNumberTimeWatchAd() = 0;

    static inline engine::Ref<IAdWatchTrack> current;
};

/// Rewards players who left a play through a banner, when they return.
class IBannerClickReward {
public:
    virtual ~IBannerClickReward() = default;
    virtual void SetTimeClickBanner() = 0;
    virtual void CheckAndShowPopupAfterClickBanner() = 0;
    /// Called when the player leaves the program. Returns true if a dialog will open when the player returns. The song
    /// must then stay paused until the dialog is answered.
    virtual bool HoldPlay() = 0;

    static inline engine::Ref<IBannerClickReward> current;
};

class AdsManager : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<AdsManager> ins;

    // Full screen

    /// Shows a rewarded advertisement, or an interstitial if there is none, and calls exactly one of the three
    /// callbacks. If there is nothing to show, calls `fail` before it returns. Otherwise, the callback comes later.
    void ShowRewardedAd(OwnedCall success, OwnedCall fail, OwnedCall skip, bool isHideLoading = true);
    void ShowRewardedInterstitialAd(OwnedCall success, OwnedCall fail, OwnedCall skip);
    /// Shows an interstitial, if enough time has passed since the last one. `onResult` is called once and tells whether
    /// one is shown. If so, `onClose` is called when it has ended.
    void ShowAdsAndLoading(bool isMain, std::function<void(bool)> onResult = {}, OwnedCall onClose = {});
    /// Shows an interstitial before something else happens. Calls `goOn` when it has ended, or at once if there is none
    /// to show.
    static void ShowBefore(bool isMain, OwnedCall goOn);

    bool isShowingRewardAds = false;
    bool isShowingFullVideoAds = false;
    float LastTimeShowAdsFullVideo() const { return lastTimeShowAdsFullVideo; } ///< seconds of real time
    float LastTimeShowAdsFullVideo2() const { return lastTimeShowAdsFullVideo2; }
    float LastTimeShowAdsReward() const { return lastTimeShowAdsReward; }

    // Banners
    void showBannerView(bool checkInGame);
    void hideBannerView(bool force);
    bool IsBannerDisplayed() const;
    bool IsBannerNoRefreshInGameEnable() const;
    bool IsUseBannerNoRefreshInGame() const;

    virtual void Init(bool);
    void UpdateVolume();

    void OnCreated() override;
    void OnStarted() override;
    void OnPaused(bool isPaused) override;

    // Functions that another network may implement differently
    virtual void RunOnMainThread(std::function<void()> action); ///< runs the action later
    virtual void RequestInterstitial();
    virtual void RequestInterstitialLandscape();
    virtual void RequestRewardedVideo();
    virtual void RequestRewardedInterstitial();
    virtual void RequestBanner();
    virtual void RequestBannerNoRefresh();
    virtual bool IsInterstitialReady();
    virtual bool IsRewardedVideoReady();
    virtual bool IsRewardedVideoUnavailable(); ///< the loaded one was already shown
    virtual bool IsRewardedInterstitialAdReady();
    virtual void ShowInterstitial();
    virtual void ShowRewardedVideo();
    virtual void ShowRewardedInterstitial();
    virtual void ShowBanner();
    virtual void ShowBannerNoRefresh();
    virtual void HideBanner();
    virtual void HideBannerNoRefresh();
    virtual float GetBannerWidth(); ///< pixels
    virtual float GetBannerHeight();

protected:
    // Called when a network reports something
    void requestAdmob();
    void HandleRewardBasedVideoRewarded();
    void HandleRewardBasedVideoClosed();
    void HandleRewardBasedVideoFailedToShow();
    void HandleRewardedInterstitialRewarded();
    void HandleRewardedInterstitialClosed();
    void HandleRewardedInterstitialFailedToShow();
    void HandleInterstitialClosed();
    void HandleInterstitialFailedToShow(const std::string& error);
    void HandleOnAdLoadedBanner();
    void HandleOnAdFailedToLoadBanner(const std::string& error);
    void HandleOnAdClickedBanner();
    void HandleOnAdLoadedBannerNoRefresh();
    void HandleOnAdFailedToLoadBannerNoRefresh(const std::string& error);
    void HandleOnAdClickedBannerNoRefresh();
    void Reward();
    void RewardError();
    void RewardSkip();
    void SkipUnlessRewarded();
    engine::Routine WaitBannerThenShow();
    engine::Routine KeepFresh();
    void ReplaceAging();

    /// An advertisement that was loaded in advance, or is still loading.
    struct Slot {
        std::shared_ptr<FullScreenAd> ad;
        engine::DateTime since; ///< time when it was requested, or when it was loaded

        bool CanShow() const { return ad && ad->CanShow(); }
        double SecondsLeft() const; ///< until it expires
        bool IsExpired() const { return SecondsLeft() <= 0; }
    };
    Slot interstitialAd, interstitialAdLandscape, rewardedAd, rewardedInterstitialAd;
    bool isInitAdmob = false;
    bool isShowBanner = false;

private:
    struct SlotTexts;
    /// The callbacks of a rewarded advertisement. Only one of them is called.
    struct RewardCalls {
        std::function<void()> success, fail, skip;
    };

    void LoadInto(Slot& slot, AdFormat format, const std::string& unitId, const SlotTexts& texts,
                  std::function<void(FullScreenAd&)> attach);
    Slot& InterstitialForScreen();
    void RequestInterstitialForScreen();

    bool CanShowFullScreenAds(bool isMain) const;
    void ShowInterstitialWithPacing(bool isMain, std::function<void(bool)> onResult, std::function<void()> onClose);
    void ShowRewardedInterstitialNow(RewardCalls calls);
    void Answer(std::function<void()> RewardCalls::* which);
    void BeginRewardShow();
    void StampFullScreen();
    void HandleFullScreenClose();

    void ShowAdmobBannerFirst();
    bool HasPlayedEnoughForBanners() const;
    void UpdateBannerShape();
    bool GiveWayToMediation();
    void FollowScreen(); ///< updates the banner's shape, because it depends on that of the window

    engine::Ref<IAdsNetwork> network;
    std::shared_ptr<BannerView> bannerView, bannerViewNoRefresh;
    RewardCalls rewardCalls;
    std::function<void()> adsFullScreenCloseCb;
    bool isRewardEarned = false;
    bool isBannerLoaded = false, isBannerNoRefreshLoaded = false; ///< at least once
    bool isBannerLoadDone = false;                                ///< the first attempt to load has succeeded or failed
    bool isBannerHidden = false; ///< also for a banner that is still loading, so that it doesn't appear during a play

    // Seconds of real time
    float lastTimeShowAdsFullVideo = -1000000;
    float lastTimeShowAdsFullVideo2 = 0;
    float lastTimeShowAdsReward = 0;
};

} // namespace rvx
