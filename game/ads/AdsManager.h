/// The game's one door to advertisements: rewarded ones, interstitials at a bearable pace, banners. It loads one of
/// each ahead, and turns what happens to them into answers.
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

/// Comes before each interstitial that a screen asks for, and counts those that were shown.
class IAdWatchTrack {
public:
    virtual ~IAdWatchTrack() = default;
    virtual void OnWatchAd(std::function<void()> goOn) = 0; ///< exactly once, at once or later
    virtual void CountNumberTimeWatchAd() = 0;

    static inline engine::Ref<IAdWatchTrack> current;
};

/// Rewards those who leave a play through a banner, when they come back.
class IBannerClickReward {
public:
    virtual ~IBannerClickReward() = default;
    virtual void SetTimeClickBanner() = 0;
    virtual void CheckAndShowPopupAfterClickBanner() = 0;
    /// The player is away. True when a question greets him at his return: the song stands until it is answered.
    virtual bool HoldPlay() = 0;

    static inline engine::Ref<IBannerClickReward> current;
};

class AdsManager : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<AdsManager> ins;

    // Full screen

    /// Exactly one of the three is called: fail inside this call when there is nothing to show, the others in a later
    /// frame. An interstitial takes the place of a missing rewarded one.
    void ShowRewardedAd(OwnedCall success, OwnedCall fail, OwnedCall skip, bool isHideLoading = true);
    void ShowRewardedInterstitialAd(OwnedCall success, OwnedCall fail, OwnedCall skip);
    /// `onResult` tells once whether an interstitial is shown. Only then `onClose` follows, when it has ended.
    void ShowAdsAndLoading(bool isMain, std::function<void(bool)> onResult = {}, OwnedCall onClose = {});
    /// For what an advertisement only delays: it goes on when that has ended, or at once when there is none to show.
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

    // What another network may do in its own way
    virtual void RunOnMainThread(std::function<void()> action); ///< in a later frame
    virtual void RequestInterstitial();
    virtual void RequestInterstitialLandscape();
    virtual void RequestRewardedVideo();
    virtual void RequestRewardedInterstitial();
    virtual void RequestBanner();
    virtual void RequestBannerNoRefresh();
    virtual bool IsInterstitialReady();
    virtual bool IsRewardedVideoReady();
    virtual bool IsRewardedVideoUnavailable(); ///< the one at hand has been used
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
    // What networks tell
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

    /// One loaded ahead, or on its way.
    struct Slot {
        std::shared_ptr<FullScreenAd> ad;
        engine::DateTime since; ///< of the request, or of the load

        bool CanShow() const { return ad && ad->CanShow(); }
        double SecondsLeft() const; ///< until it expires
        bool IsExpired() const { return SecondsLeft() <= 0; }
    };
    Slot interstitialAd, interstitialAdLandscape, rewardedAd, rewardedInterstitialAd;
    bool isInitAdmob = false;
    bool isShowBanner = false;

private:
    struct SlotTexts;
    /// What becomes of a rewarded one. The first answer is the only one.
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
    void TakeRatio();
    bool GiveWayToMediation();
    void FollowScreen(); ///< the banner has another ratio in a window of another shape

    engine::Ref<IAdsNetwork> network;
    std::shared_ptr<BannerView> bannerView, bannerViewNoRefresh;
    RewardCalls rewardCalls;
    std::function<void()> adsFullScreenCloseCb;
    bool isRewardEarned = false;
    bool isBannerLoaded = false, isBannerNoRefreshLoaded = false; ///< at least once
    bool isBannerLoadDone = false;                                ///< the first try has ended, well or not
    bool isBannerHidden = false; ///< also one that is still on its way: it must not arrive over a play

    // Seconds of real time
    float lastTimeShowAdsFullVideo = -1000000;
    float lastTimeShowAdsFullVideo2 = 0;
    float lastTimeShowAdsReward = 0;
};

} // namespace rvx
