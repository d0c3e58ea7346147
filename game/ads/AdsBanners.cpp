// The banners of AdsManager: the usual one, and one for plays, whose picture doesn't change.

#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "game/ads/AdsData.h"
#include "game/ads/AdsManager.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/ui/SceneNames.h"
#include "game/ui/layout/BannerArea.h"

namespace rvx {

using namespace engine;

// Loading

void AdsManager::RequestBanner()
{
    // A view exists from the request until its load fails, so a call while one is loading or
    // loaded changes nothing.
    if (bannerView)
        return;
    bannerView = network->LoadBanner(AdsData::Instance().admob_banner_id, GameConfig::IS_ENABLE_COLLAPSIBLE_BANNER > 0);
    bannerView->onLoaded = [this] { HandleOnAdLoadedBanner(); };
    bannerView->onFailedToLoad = [this](const std::string& error) { HandleOnAdFailedToLoadBanner(error); };
    bannerView->onClicked = [this] { HandleOnAdClickedBanner(); };
}

void AdsManager::RequestBannerNoRefresh()
{
    if (!IsBannerNoRefreshInGameEnable() || bannerViewNoRefresh)
        return;
    bannerViewNoRefresh = network->LoadBanner(AdsData::Instance().admob_banner_no_refresh_id, false);
    bannerViewNoRefresh->onLoaded = [this] { HandleOnAdLoadedBannerNoRefresh(); };
    bannerViewNoRefresh->onFailedToLoad = [this](const std::string& error) {
        HandleOnAdFailedToLoadBannerNoRefresh(error);
    };
    bannerViewNoRefresh->onClicked = [this] { HandleOnAdClickedBannerNoRefresh(); };
}

void AdsManager::HandleOnAdLoadedBanner()
{
    DebugLog::Log("Admob banner loaded");
    // `isBannerLoadDone` ends the wait in WaitBannerThenShow after success and failure alike;
    // `isBannerLoaded` stands for success alone.
    isBannerLoaded = isBannerLoadDone = true;
    // hideBannerView doesn't touch a banner that is still loading, so a hide from that time is
    // carried out here.
    if (isBannerHidden)
        HideBanner();
    else
        UpdateBannerShape();
}

void AdsManager::HandleOnAdFailedToLoadBanner(const std::string& error)
{
    Analytics::Design("Ads:OnAdFailedToLoad:BannerView");
    // Lets WaitBannerThenShow go on. Unless banners are hidden, its call of showBannerView can
    // lead to another request.
    isBannerLoadDone = true;
    DebugLog::Log("Admob banner load fail :: {}", error);
    // Without this, RequestBanner would take the failed view for a usable one and never load
    // again.
    bannerView.reset();
}

void AdsManager::HandleOnAdLoadedBannerNoRefresh()
{
    DebugLog::Log("Admob banner no refresh loaded");
    isBannerNoRefreshLoaded = true;
    if (isBannerHidden)
        HideBannerNoRefresh();
}

void AdsManager::HandleOnAdFailedToLoadBannerNoRefresh(const std::string& error)
{
    Analytics::Design("Ads:OnAdFailedToLoad:BannerViewNoRefresh");
    isBannerLoadDone = true;
    DebugLog::Log("Admob banner no refresh load fail :: {}", error);
    bannerViewNoRefresh.reset();
}

static void NoteClick(const char* banner)
{
    Analytics::Design(std::string("Ads:OnAdClicked:") + banner);
    // OnPaused asks the same object for its popup when the player comes back from the
    // advertisement.
    if (IBannerClickReward::current)
        IBannerClickReward::current->SetTimeClickBanner();
}

void AdsManager::HandleOnAdClickedBanner() { NoteClick("BannerView"); }

void AdsManager::HandleOnAdClickedBannerNoRefresh() { NoteClick("BannerViewNoRefresh"); }

Routine AdsManager::WaitBannerThenShow()
{
    co_await Until([this] { return isBannerLoadDone; });
    // showBannerView clears `isBannerHidden`, so calling it here regardless would undo a hide from
    // the time of loading.
    if (!isBannerHidden)
        showBannerView(false);
}

// Choice of the banner

bool AdsManager::IsBannerNoRefreshInGameEnable() const { return GameConfig::USE_BANNER_ADS_NO_REFRESH_IN_GAME > 0; }

bool AdsManager::IsUseBannerNoRefreshInGame() const
{
    const std::string& scene = World::Get().ActiveScene();
    return IsBannerNoRefreshInGameEnable() &&
           (SceneNames::IsSceneCanGetRewardFromBannerAd(scene) || scene == SceneNames::SCENE_GAME_TWO_JIVLER);
}

bool AdsManager::HasPlayedEnoughForBanners() const
{
    return PlayerDataPrefs::GetNumberTimePlaySong() >= GameConfig::NUM_LEVEL_SHOW_BANNER_IN_GAME;
}

bool AdsManager::IsBannerDisplayed() const
{
    return BannerArea::heightDevideWidth > 0; // whichever class shows it
}

float AdsManager::GetBannerWidth()
{
    const auto& view = IsUseBannerNoRefreshInGame() && bannerViewNoRefresh ? bannerViewNoRefresh : bannerView;
    return view ? view->Width() : 0;
}

float AdsManager::GetBannerHeight()
{
    const auto& view = IsUseBannerNoRefreshInGame() && bannerViewNoRefresh ? bannerViewNoRefresh : bannerView;
    return view ? view->Height() : 0;
}

void AdsManager::UpdateBannerShape()
{
    // A view without a width leaves the last shape as it is, which also avoids a division by zero.
    // A banner of 320 by 50 gives 0.15625.
    if (float width = GetBannerWidth(); width > 0)
        BannerArea::heightDevideWidth = GetBannerHeight() / width;
}

void AdsManager::FollowScreen()
{
    RunOnMainThread([this] { // after the banner's canvas has taken the new shape
        // A shape above 0 means that a banner is displayed, so updating it for a hidden one would
        // make IsBannerDisplayed return true.
        if (IsBannerDisplayed())
            UpdateBannerShape();
    });
}

// Showing and hiding

void AdsManager::showBannerView(bool checkInGame)
{
    // With `checkInGame` false, the configuration isn't asked, even during play. The calls that
    // bring the banner back after a full-screen advertisement use this.
    bool isInPlay = ILevelState::current && World::Get().ActiveScene() == ILevelState::current->PlayScene();
    if (checkInGame && isInPlay && (GameConfig::IS_SHOW_BANNER_IN_GAME < 1 || !HasPlayedEnoughForBanners()))
        return LogInfo("Skip show banner ads in game because of config");
    // Cleared before it is known whether a banner can be shown, so that one that loads later isn't
    // hidden by its own handler.
    isBannerHidden = false;
    ShowAdmobBannerFirst();
}

void AdsManager::ShowAdmobBannerFirst()
{
    // If the second banner is wanted but not loaded, it is requested, and the usual one takes its
    // place meanwhile.
    if (IsUseBannerNoRefreshInGame()) {
        if (isBannerNoRefreshLoaded)
            return ShowBannerNoRefresh();
        Analytics::Design("Ads:FailedShow:bannerViewNoRefresh");
        RequestBannerNoRefresh();
    }
    if (isBannerLoaded)
        return ShowBanner();
    Analytics::Design("Ads:FailedShow:bannerView");
    DebugLog::Log("No banner available");
    RequestBanner();
}

void AdsManager::ShowBanner()
{
    if (!bannerView)
        return RequestBanner();
    HideBannerNoRefresh();
    bannerView->Show();
    UpdateBannerShape();
    DebugLog::Log("Banner size {}x{}", GetBannerWidth(), GetBannerHeight());
    isShowBanner = true;
}

void AdsManager::ShowBannerNoRefresh()
{
    if (!bannerViewNoRefresh)
        return RequestBannerNoRefresh();
    HideBanner();
    bannerViewNoRefresh->Show();
    UpdateBannerShape();
    DebugLog::Log("Banner size {}x{}", GetBannerWidth(), GetBannerHeight());
    isShowBanner = true;
}

// Hides the view alone. `isBannerHidden` and the shape stay, because ShowBannerNoRefresh also uses
// this to swap the banners.
void AdsManager::HideBanner()
{
    if (bannerView)
        bannerView->Hide();
}

void AdsManager::HideBannerNoRefresh()
{
    if (bannerViewNoRefresh)
        bannerViewNoRefresh->Hide();
}

void AdsManager::hideBannerView(bool force)
{
    if (!force && (GameConfig::IS_SHOW_BANNER_IN_GAME > 0 || HasPlayedEnoughForBanners()))
        return;
    DebugLog::Log("hideBannerView");
    // Set even if nothing is loaded yet: the handlers of both banners read it when their loading
    // ends.
    isBannerHidden = true;
    if (isBannerLoaded)
        HideBanner();
    if (isBannerNoRefreshLoaded)
        HideBannerNoRefresh();
    // The shape is shared with other classes, so it is only cleared if a banner of this class
    // could have set it.
    if (isBannerLoaded || isBannerNoRefreshLoaded)
        BannerArea::heightDevideWidth = 0;
    isShowBanner = false;
}

} // namespace rvx
