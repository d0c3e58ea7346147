/*
 * Keeps four full-screen advertisements loaded in advance and passes the network's reports on to
 * the callbacks of whoever asked for one. A request for a reward puts its callbacks into
 * `rewardCalls`, and `Answer` takes them out and calls one of them when the reward, the close or a
 * failure is reported. A plain interstitial keeps its callback in `adsFullScreenCloseCb` instead,
 * and CanShowFullScreenAds spaces it out with the times stamped by earlier advertisements. Rewards
 * and closes are answered by actions queued for the main thread.
 */
#include "game/ads/AdsManager.h"

#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsData.h"
#include "game/ads/LocalAds.h"
#include "game/ads/MediationAdsManager.h"
#include "game/core/MainThreadDispatcher.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/ui/layout/CanvasHelper.h"
#include "game/ui/loading/AlphaLoading.h"

namespace rvx {

using namespace engine;

DESCRIBE(AdsManager)
{
    RUNTIME(isShowingRewardAds, isShowingFullVideoAds, isShowBanner, isBannerLoaded)
    CALLABLE(showBannerView, hideBannerView)
}

static float Now() { return float(Time::RealNow()); }

static void StartOverlay()
{
    if (Ref<AlphaLoading> overlay = AlphaLoading::Instance())
        overlay->StartLoading(0.5f);
}

static void EndOverlay()
{
    if (Ref<AlphaLoading> overlay = FindFirst<AlphaLoading>())
        overlay->EndLoading(0.5f);
}

// Set-up

void AdsManager::OnCreated()
{
    // The first manager stays in charge, and a later one destroys its whole object.
    if (ins)
        return Destroy(&GetObject());
    // Comes before `ins` is set, so that `ins` never refers to a component that has given way.
    if (GiveWayToMediation())
        return;
    KeepAcrossScenes(&GetObject());
    ins = this;
    network = GetObject().Get<IAdsNetwork>();
    if (!network)
        network = GetObject().Add<LocalAds>();
    SettingController::onVolume.Add(this, [this](float) { UpdateVolume(); });
    for (Event<>* change : {&CanvasHelper::onOrientationChange, &CanvasHelper::onResolutionChange})
        change->Add(this, [this] { FollowScreen(); });
}

/// Replaces this component by MediationAdsManager if the configuration asks for it. Decided once in each run.
bool AdsManager::GiveWayToMediation()
{
    // The cast finds out whether this already is the replacement, which must not add another one.
    if (GameConfig::IS_FORCE_SHOW_OSTRA_ADS < 1 || dynamic_cast<MediationAdsManager*>(this))
        return false;
    GetObject().Add<MediationAdsManager>();
    Destroy(this);
    return true;
}

void AdsManager::OnStarted() { Init(true); }

void AdsManager::Init(bool)
{
    // Loads the asset if that hasn't happened yet. The requests for advertisements call Instance
    // again, which then applies the configured ids.
    AdsData::Instance();
    network->Start([this] {
        // Loading starts once the network has reported its start. The volume follows last, because
        // UpdateVolume does nothing until `isInitAdmob` is set.
        RunOnMainThread([this] {
            requestAdmob();
            isInitAdmob = true;
            UpdateVolume();
        });
    });
    Start(this, WaitBannerThenShow());
    Start(this, KeepFresh());
}

void AdsManager::UpdateVolume()
{
    if (isInitAdmob)
        network->SetVolume(GameConfig::ADMOB_ADS_VOLUME * SettingController::CurrentVolume);
}

void AdsManager::OnPaused(bool isPaused)
{
    if (!isPaused) {
        // Time has passed in the background, so the advertisements are checked at once instead of
        // up to 15 seconds later.
        ReplaceAging();
        if (IBannerClickReward::current)
            IBannerClickReward::current->CheckAndShowPopupAfterClickBanner();
    }
    UpdateVolume();
}

void AdsManager::RunOnMainThread(std::function<void()> action)
{
    // The actions use a plain `this`. The Ref becomes null when the manager is destroyed, and the
    // action is dropped then.
    MainThreadDispatcher::Instance().Enqueue([self = Ref<AdsManager>(this), action = std::move(action)] {
        if (self)
            action();
    });
}

// Loading in advance

/// The names of an advertisement in the analytics and in the log.
struct AdsManager::SlotTexts {
    const char *event, *name;
};

constexpr double SecondsToReplace = 30;

double AdsManager::Slot::SecondsLeft() const
{
    // With 60 minutes configured, an advertisement that is 3580 seconds old has 20 left, which is
    // below SecondsToReplace, so ReplaceAging requests another one. The result is negative after
    // the expiry.
    return GameConfig::ADMOB_ADS_EXPIRED_MINUTES * 60.0 - (UtcNow() - since).Seconds();
}

void AdsManager::ReplaceAging()
{
    const std::pair<Slot&, void (AdsManager::*)()> slots[] = {
        {interstitialAd, &AdsManager::RequestInterstitial},
        {interstitialAdLandscape, &AdsManager::RequestInterstitialLandscape},
        {rewardedAd, &AdsManager::RequestRewardedVideo},
        {rewardedInterstitialAd, &AdsManager::RequestRewardedInterstitial}};
    for (auto [slot, request] : slots)
        if (slot.SecondsLeft() < SecondsToReplace)
            (this->*request)();
}

/// Reloads each advertisement before it expires, so that one is ready at any time.
Routine AdsManager::KeepFresh()
{
    for (;;) {
        // Half the limit, so that a check falls into the last 30 seconds: one at 31 seconds left
        // does nothing, and the next one at about 16 replaces the advertisement.
        co_await SecondsReal(SecondsToReplace / 2);
        ReplaceAging();
    }
}

void AdsManager::LoadInto(Slot& slot, AdFormat format, const std::string& unitId, const SlotTexts& texts,
                          std::function<void(FullScreenAd&)> attach)
{
    // Judged before `since` is renewed below, because an expired advertisement would count as
    // fresh afterwards.
    if (!slot.CanShow() || slot.IsExpired())
        slot.ad = nullptr; // otherwise it can be shown until the new one is loaded
    // Renewed as the request begins, so that ReplaceAging doesn't repeat the request in each round
    // while the slot is loading or after it has failed.
    slot.since = UtcNow();
    // The callback outlives this call, so `texts` and `attach` are copied, while `slot` must be a
    // member of the manager.
    network->Load(format, unitId, [&slot, texts, attach](std::shared_ptr<FullScreenAd> ad, const std::string& error) {
        if (!ad) {
            slot.ad = nullptr;
            LogInfo("{} ad failed to load: {}", texts.name, error);
            Analytics::Design(std::string("Ads:OnAdFailedToLoad:") + texts.event);
            return;
        }
        DebugLog::Log("{} ad loaded", texts.name);
        // The handlers are set before the slot holds the advertisement, so it can't be shown from
        // there without them.
        attach(*ad);
        slot.ad = std::move(ad);
    });
}

void AdsManager::requestAdmob()
{
    RequestBanner();
    RequestBannerNoRefresh();
    RequestInterstitial();
    RequestInterstitialLandscape();
    RequestRewardedVideo();
    RequestRewardedInterstitial();
}

void AdsManager::RequestInterstitial()
{
    LoadInto(interstitialAd, AdFormat::Interstitial, AdsData::Instance().admob_full_video_id,
             {"Interstitial", "Interstitial"}, [this](FullScreenAd& ad) {
                 ad.onClosed = [this] { HandleInterstitialClosed(); };
                 ad.onFailedToShow = [this](const std::string& error) { HandleInterstitialFailedToShow(error); };
             });
}

void AdsManager::RequestInterstitialLandscape()
{
    // Uses the same unit id as the upright one but a slot of its own, so both can be ready at the
    // same time.
    LoadInto(interstitialAdLandscape, AdFormat::Interstitial, AdsData::Instance().admob_full_video_id,
             {"InterstitialLandscape", "Landscape interstitial"}, [this](FullScreenAd& ad) {
                 ad.onClosed = [this] {
                     RequestInterstitialLandscape();
                     RunOnMainThread([this] { HandleFullScreenClose(); });
                 };
                 ad.onFailedToShow = [this](const std::string& error) {
                     LogInfo("Fail to show Interstitial ads {}", error);
                     RequestInterstitialLandscape();
                     Analytics::Design("Ads:OnAdFailedToShow:InterstitialLandscape");
                     RunOnMainThread([this] { HandleFullScreenClose(); });
                 };
             });
}

void AdsManager::RequestRewardedVideo()
{
    LoadInto(rewardedAd, AdFormat::Rewarded, AdsData::Instance().admob_reward_video_id,
             {"rewardBasedVideo", "Rewarded"}, [this](FullScreenAd& ad) {
                 ad.onRewarded = [this] { HandleRewardBasedVideoRewarded(); };
                 ad.onClosed = [this] { HandleRewardBasedVideoClosed(); };
                 ad.onFailedToShow = [this](const std::string&) { HandleRewardBasedVideoFailedToShow(); };
             });
}

void AdsManager::RequestRewardedInterstitial()
{
    LoadInto(rewardedInterstitialAd, AdFormat::RewardedInterstitial, AdsData::Instance().admob_reward_full_id,
             {"rewardedInterstitialAd", "Rewarded interstitial"}, [this](FullScreenAd& ad) {
                 rewardedInterstitialAd.since = UtcNow();
                 ad.onRewarded = [this] { HandleRewardedInterstitialRewarded(); };
                 ad.onClosed = [this] { HandleRewardedInterstitialClosed(); };
                 ad.onFailedToShow = [this](const std::string&) { HandleRewardedInterstitialFailedToShow(); };
             });
}

/// Returns the interstitial for the present orientation. Upright and wide screens have one each.
AdsManager::Slot& AdsManager::InterstitialForScreen()
{
    return Screen::Orientation() == ScreenOrientation::LandscapeLeft ? interstitialAdLandscape : interstitialAd;
}

void AdsManager::RequestInterstitialForScreen()
{
    // Compares the slots rather than the orientation, so that the rule stays in
    // InterstitialForScreen alone.
    if (&InterstitialForScreen() == &interstitialAd)
        RequestInterstitial();
    else
        RequestInterstitialLandscape();
}

bool AdsManager::IsInterstitialReady()
{
    const Slot& slot = InterstitialForScreen();
    return slot.CanShow() && !slot.IsExpired();
}

bool AdsManager::IsRewardedVideoReady() { return rewardedAd.CanShow() && !rewardedAd.IsExpired(); }

// An empty slot gives false: only an advertisement that is held but can't be shown counts.
bool AdsManager::IsRewardedVideoUnavailable() { return rewardedAd.ad && !rewardedAd.CanShow(); }

bool AdsManager::IsRewardedInterstitialAdReady()
{
    bool isReady = rewardedInterstitialAd.CanShow() && !rewardedInterstitialAd.IsExpired();
    // Asking has a side effect: each call that finds none ready starts a new request.
    if (!isReady)
        RequestRewardedInterstitial();
    return isReady;
}

// Showing

void AdsManager::ShowInterstitial()
{
    if (Slot& slot = InterstitialForScreen(); slot.CanShow())
        slot.ad->Show();
    else
        RequestInterstitialForScreen();
}

// Requires a filled slot. ShowRewardedAd makes sure of it with IsRewardedVideoReady.
void AdsManager::ShowRewardedVideo() { rewardedAd.ad->Show(); }

void AdsManager::ShowRewardedInterstitial() { rewardedInterstitialAd.ad->Show(); }

void AdsManager::StampFullScreen() { lastTimeShowAdsFullVideo = lastTimeShowAdsFullVideo2 = Now(); }

void AdsManager::BeginRewardShow()
{
    isShowingRewardAds = true;
    StartOverlay();
    // Forced, so that the banner goes whatever the configuration says. The wrapped callbacks of
    // ShowRewardedAd bring it back.
    hideBannerView(true);
    lastTimeShowAdsReward = Now();
}

void AdsManager::Answer(std::function<void()> RewardCalls::* which)
{
    // The callbacks and the flag are cleared before the call, so that the callback may ask for
    // another advertisement: ShowRewardedAd would otherwise refuse it, or its new callbacks would
    // be erased. A second report finds nothing left to call.
    RewardCalls calls = std::exchange(rewardCalls, {});
    isShowingRewardAds = false;
    if (calls.*which)
        (calls.*which)();
    StoredSettings().Save(); // so that the reward isn't lost if the program ends now
}

void AdsManager::ShowRewardedAd(OwnedCall success, OwnedCall fail, OwnedCall skip, bool isHideLoading)
{
    DebugLog::Log("ShowRewardedAd");
    // `fail` is called unwrapped, because the banner and the overlay belong to the advertisement
    // on the screen.
    if (isShowingRewardAds) // the one on the screen must keep its callbacks
        return fail();
    // Each outcome brings the banner back, and ends the overlay on request. This happens even if
    // the owner of `call` is gone, when `call` itself does nothing.
    auto wrap = [this, isHideLoading](OwnedCall call) {
        return [this, isHideLoading, call = std::move(call)] {
            call();
            showBannerView(false);
            if (isHideLoading)
                EndOverlay();
        };
    };
    auto succeed = [this, run = wrap(std::move(success))] {
        run();
        lastTimeShowAdsReward = Now();
    };
    RewardCalls calls{succeed, wrap(std::move(fail)), wrap(std::move(skip))};

    bool isShown = true;
    if (IsRewardedVideoReady()) {
        // Stored before the show, so that a report from within ShowRewardedVideo finds them.
        rewardCalls = std::move(calls);
        isRewardEarned = false;
        ShowRewardedVideo();
        Analytics::Ad("Show", "RewardedVideo", "admob", AdsData::Instance().admob_reward_video_id);
    } else if (IsRewardedInterstitialAdReady()) {
        LogInfo("show reward interstitial instead of rewardbase video");
        ShowRewardedInterstitialNow(std::move(calls));
    } else if (IsInterstitialReady()) {
        LogInfo("admob ready, show fake admob reward ads now ");
        rewardCalls = std::move(calls);
        ShowInterstitial();
        // An interstitial reports no reward, so its end counts as one: HandleFullScreenClose runs
        // this, and `success` is called.
        adsFullScreenCloseCb = [this] { Answer(&RewardCalls::success); };
        Analytics::Ad("Show", "Interstitial", "admob", AdsData::Instance().admob_full_video_id);
    } else {
        isShown = false;
        calls.fail();
        Analytics::Design("Ads:FailedShow:RewardedVideo");
        LogInfo("No RewardedVideo available");
    }
    if (isShown)
        BeginRewardShow();
    // Fills an empty or expired slot. A video that is held and unexpired but can't be shown is
    // left alone; the report of its close requests the next one.
    if (!IsRewardedVideoUnavailable() || rewardedAd.IsExpired())
        RequestRewardedVideo();
}

void AdsManager::ShowRewardedInterstitialAd(OwnedCall success, OwnedCall fail, OwnedCall skip)
{
    // Unlike ShowRewardedAd, this tries no other format and passes the callbacks on without
    // wrapping, so the banner is left as it is.
    if (!isShowingRewardAds && IsRewardedInterstitialAdReady())
        return ShowRewardedInterstitialNow({success, fail, skip});
    fail();
    Analytics::Design("Ads:FailedShow:rewardedInterstitialAd");
    LogInfo("No reward full video available");
}

void AdsManager::ShowRewardedInterstitialNow(RewardCalls calls)
{
    rewardCalls = std::move(calls);
    isRewardEarned = false;
    isShowingRewardAds = true;
    StartOverlay();
    ShowRewardedInterstitial();
    RequestRewardedInterstitial(); // the one on the screen continues, although another one replaces it here
    Analytics::Ad("Show", "RewardedVideo", "admob", AdsData::Instance().admob_reward_full_id);
}

bool AdsManager::CanShowFullScreenAds(bool isMain) const
{
    // Both kinds have their own clock and distance. With a distance of 60 seconds and the last one
    // at second 100, second 150 is refused, and second 160 passes the tests of time if the last
    // reward was at 155 or before.
    float last = isMain ? lastTimeShowAdsFullVideo : lastTimeShowAdsFullVideo2;
    int distance = isMain ? GameConfig::TIME_BETWEEN_TWO_ADS_VIDEO : GameConfig::TIME_BETWEEN_TWO_ADS_VIDEO_2;
    return !isShowingRewardAds && Now() - last >= float(distance) && Now() - lastTimeShowAdsReward >= 5 &&
           PlayerDataPrefs::GetNumberTimePlaySong() >= GameConfig::NUMBER_TIME_PLAY_GAME_CAN_SHOW_ADS;
}

void AdsManager::ShowAdsAndLoading(bool isMain, std::function<void(bool)> onResult, OwnedCall onClose)
{
    // Set before the outcome is known, so that IsAdOnScreen already returns true. `tell` and
    // `close` settle it.
    isShowingFullVideoAds = true;
    // Only decides whether `OnWatchAd` is asked first. ShowInterstitialWithPacing tests the same
    // conditions again, because `show` may run later.
    const bool canShow = CanShowFullScreenAds(isMain) && IsInterstitialReady();
    auto tell = [this, isMain, onResult = std::move(onResult)](bool isShown) {
        if (isShown) {
            StartOverlay();
            hideBannerView(true);
            StampFullScreen();
            if (!isMain)
                Analytics::Design("Ads:ShowAds:NotMain", 1);
            if (IAdWatchTrack::current)
                IAdWatchTrack::current->CountNumberTimeWatchAd();
        }
        if (onResult)
            onResult(isShown);
        isShowingFullVideoAds = bool(adsFullScreenCloseCb); // another one may still be on the screen
    };
    auto close = [this, onClose = std::move(onClose)] {
        showBannerView(false);
        onClose();
        isShowingFullVideoAds = false;
    };
    auto show = [this, isMain, tell, close] { ShowInterstitialWithPacing(isMain, tell, close); };
    if (canShow && IAdWatchTrack::current)
        IAdWatchTrack::current->OnWatchAd(show);
    else
        show();
}

void AdsManager::ShowBefore(bool isMain, OwnedCall goOn)
{
    if (!ins)
        return goOn();
    // `goOn` is called on either path: here if nothing is shown, otherwise as the callback of the
    // close.
    auto onResult = [goOn](bool isShown) {
        if (!isShown)
            goOn();
    };
    ins->ShowAdsAndLoading(isMain, onResult, goOn);
}

void AdsManager::ShowInterstitialWithPacing(bool isMain, std::function<void(bool)> onResult,
                                            std::function<void()> onClose)
{
    if (!CanShowFullScreenAds(isMain))
        return onResult(false);
    if (IsInterstitialReady()) {
        DebugLog::Log("admob ready, show ads now ");
        // Stored before `onResult` is called, because `tell` reads it to decide whether
        // `isShowingFullVideoAds` stays set.
        adsFullScreenCloseCb = std::move(onClose);
        ShowInterstitial();
        onResult(true);
        Analytics::Ad("Show", "Interstitial", "admob", AdsData::Instance().admob_full_video_id);
    } else {
        LogInfo("No interstitial available");
        onResult(false);
        EndOverlay();
        Analytics::Design("Ads:FailedShow:Interstitial");
    }
    if (!interstitialAd.ad || interstitialAd.IsExpired())
        RequestInterstitial();
}

// Reports of the networks

void AdsManager::Reward()
{
    // Set now and not in the queued action, so that SkipUnlessRewarded sees it even if its own
    // action comes first in the queue.
    isRewardEarned = true;
    StampFullScreen();
    lastTimeShowAdsReward = Now();
    RunOnMainThread([this] {
        Answer(&RewardCalls::success);
        StampFullScreen();
        lastTimeShowAdsReward = Now();
    });
}

void AdsManager::RewardSkip()
{
    Answer(&RewardCalls::skip);
    EndOverlay();
    // StampFullScreen isn't called, so a skipped advertisement holds interstitials back for 5
    // seconds and not for the whole distance.
    lastTimeShowAdsReward = Now();
}

void AdsManager::RewardError()
{
    Answer(&RewardCalls::fail);
    EndOverlay();
}

void AdsManager::SkipUnlessRewarded()
{
    RunOnMainThread([this] { // the reward may still come in this frame
        if (!isRewardEarned)
            RewardSkip();
    });
}

void AdsManager::HandleRewardBasedVideoRewarded() { Reward(); }

void AdsManager::HandleRewardBasedVideoClosed()
{
    lastTimeShowAdsReward = Now();
    RequestRewardedVideo();
    LogInfo("Done reward video. Try load again");
    SkipUnlessRewarded();
}

void AdsManager::HandleRewardBasedVideoFailedToShow()
{
    RequestRewardedVideo();
    LogInfo("Fail to show reward video. Try load again");
    Analytics::Design("Ads:OnAdFailedToShow:rewardBasedVideo");
    // RewardSkip calls the `skip` entry, so the copy turns its report into a failure.
    rewardCalls.skip = rewardCalls.fail; // the player hasn't skipped anything, and may try again
    SkipUnlessRewarded();
}

void AdsManager::HandleRewardedInterstitialRewarded() { Reward(); }

void AdsManager::HandleRewardedInterstitialClosed()
{
    LogInfo("Rewarded interstitial ad has dismissed presentation.");
    RequestRewardedInterstitial();
    lastTimeShowAdsReward = Now();
    SkipUnlessRewarded();
}

void AdsManager::HandleRewardedInterstitialFailedToShow()
{
    LogInfo("Rewarded interstitial ad has failed to present.");
    RewardError();
}

void AdsManager::HandleInterstitialClosed()
{
    DebugLog::Log("Interstitial ad closed");
    RequestInterstitial();
    RunOnMainThread([this] { HandleFullScreenClose(); });
}

void AdsManager::HandleInterstitialFailedToShow(const std::string& error)
{
    LogInfo("Fail to show Interstitial ads {}", error);
    RequestInterstitial();
    Analytics::Design("Ads:OnAdFailedToShow:Interstitial");
    RunOnMainThread([this] { HandleFullScreenClose(); });
}

// A failed show also ends here, so the caller goes on in either case.
void AdsManager::HandleFullScreenClose()
{
    DebugLog::Log("FullScreenClose");
    EndOverlay();
    // The distance counts from the close: with 60 seconds, one shown at second 100 and closed at
    // 130 allows the next from 190.
    StampFullScreen();
    RunOnMainThread([this] {
        // Taken out before the call, so that `close` can store the callback of another
        // interstitial without losing it.
        if (auto close = std::exchange(adsFullScreenCloseCb, nullptr))
            close();
        isShowingFullVideoAds = false;
    });
}

} // namespace rvx
