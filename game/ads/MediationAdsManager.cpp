/*
 * Connects AdsManager to an IMediationNetwork. OnCreated finds or adds the mediation, and Init
 * hands it the table from Events, through which its results reach the handlers of AdsManager.
 * Requests and shows go the other way, directly to the mediation. The two sides share
 * isShowingFullVideoAds, which blocks new requests for interstitials until an interstitial is
 * closed or fails to show.
 */
#include "game/ads/MediationAdsManager.h"

#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/ads/AdsData.h"
#include "game/ads/LocalMediation.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/ui/layout/BannerArea.h"

namespace rvx {

using namespace engine;

DESCRIBE(MediationAdsManager) { BASES(AdsManager) }

void MediationAdsManager::OnCreated()
{
    AdsManager::OnCreated();
    mediation = GetObject().Get<IMediationNetwork>();
    // A mediation that is already on the object has priority. Without one, LocalMediation takes
    // its place, so the other methods can use the pointer unchecked.
    if (!mediation)
        mediation = GetObject().Add<LocalMediation>();
}

void MediationAdsManager::Init(bool)
{
    const std::string& configured = GameConfig::LEVEL_PLAY_ADS_ID;
    // The id from GameConfig wins; the one from AdsData is used only if it is empty.
    mediation->Init(configured.empty() ? AdsData::Instance().MEDIATION_ADS_ID : configured, Events());
    Start(this, WaitBannerThenShow());
}

// The callbacks capture this, so the mediation must not call them after this component is gone.
MediationEvents MediationAdsManager::Events()
{
    return {
        .initialised =
            [this] {
                requestAdmob();
                isInitAdmob = true;
            },
        .bannerLoaded = [this] { HandleOnAdLoadedBanner(); },
        .bannerClicked = [this] { HandleOnAdClickedBanner(); },
        .bannerLoadFailed = [this](const std::string& error) { HandleOnAdFailedToLoadBanner(error); },
        .interstitialClosed =
            [this] {
                isShowingFullVideoAds = false; // otherwise RequestInterstitial does nothing
                HandleInterstitialClosed();
            },
        .interstitialLoadFailed =
            [](const std::string& error) {
                // A failed load is only logged and counted. Nothing here asks for another
                // interstitial.
                LogInfo("interstitial ad failed to load an ad with error : {}", error);
                Analytics::Design("Ads:OnAdFailedToLoad:InterstitialIronSource");
            },
        .interstitialShowFailed =
            [this](const std::string& error) {
                // Cleared before the handler, as after closing, so that the handler can request
                // the next interstitial.
                isShowingFullVideoAds = false;
                HandleInterstitialFailedToShow(error);
            },
        .rewarded = [this] { HandleRewardBasedVideoRewarded(); },
        .rewardedClosed = [this] { HandleRewardBasedVideoClosed(); },
        .rewardedUnavailable =
            [](const std::string& error) {
                DebugLog::Log("Rewarded ad is not available: {}", error);
                Analytics::Design("Ads:OnAdFailedToLoad:rewardBasedVideoIronSource");
            },
        .rewardedShowFailed =
            [this](const std::string& error) {
                DebugLog::LogError("Rewarded ad failed to show with error: {}", error);
                HandleRewardBasedVideoFailedToShow();
            },
    };
}

void MediationAdsManager::RunOnMainThread(std::function<void()> action)
{
    // The action is moved into the routine and runs at the end of a frame, not inside this call.
    // Callers can't rely on its effects right after they return.
    Start(this, [action = std::move(action)]() -> Routine {
        co_await EndOfFrame();
        action();
    });
}

void MediationAdsManager::RequestInterstitial()
{
    // While the flag is set, the request is dropped and not queued, and the time of the last
    // request stays as it was.
    if (isShowingFullVideoAds)
        return;
    mediation->LoadInterstitial();
    // The time of the request, not of the answer: the loading may still be going on or fail.
    interstitialAd.since = UtcNow();
}

void MediationAdsManager::RequestRewardedVideo()
{
    mediation->LoadRewardedVideo();
    rewardedAd.since = UtcNow();
}

void MediationAdsManager::ShowRewardedInterstitial()
{
    ShowRewardedVideo();
    // Doesn't wait for the video, so the reward doesn't depend on how it ends. The events of the
    // video still arrive at the handlers for rewarded videos.
    HandleRewardedInterstitialRewarded();
}

float MediationAdsManager::GetBannerHeight()
{
    // height / width of the usual banner; the service doesn't tell the real size
    constexpr float Flatness = 50 / 320.0f;
    // For example, a width of 1080 gives 168.75.
    return GetBannerWidth() * Flatness;
}

void MediationAdsManager::ShowBanner()
{
    mediation->DisplayBanner();
    DebugLog::Log("show Admob BannerView");
    DebugLog::Log("Banner size {}x{}", GetBannerWidth(), GetBannerHeight());
    // Without a width the ratio can't be computed, and BannerArea keeps its last value.
    if (GetBannerWidth() > 0)
        BannerArea::heightDevideWidth = GetBannerHeight() / GetBannerWidth();
    isShowBanner = true;
}

} // namespace rvx
