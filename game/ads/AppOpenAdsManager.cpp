/*
 * Keeps one full-screen advertisement loaded and shows it on request or when the player returns. A
 * request must pass the checks for new players, age, gap and count; then the advertisement is
 * presented and the music pauses. Closing and failure both lead to `End`, which requests the next
 * one and resumes the music. The first load must be requested by a caller, because returning to
 * the program only shows what is already loaded.
 */
#include "game/ads/AppOpenAdsManager.h"

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/ads/AdsData.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(AppOpenAdsManager)
{
    RUNTIME(isShowing, shownCount)
    CALLABLE(AppOpen_ShowAdIfAvailable)
}

static constexpr double ValidHours = 4;

static bool IsNewcomer()
{
    return PlayerDataPrefs::GetNumberTimePlayGame() < GameConfig::NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;
}

void AppOpenAdsManager::AppOpen_LoadAds(std::function<void()> loaded)
{
    const Ref<IAdsNetwork> network = GetObject().Get<IAdsNetwork>();
    if (IsNewcomer() || !network)
        return;
    // Dropped before the request, so nothing can be shown while the next one loads. After a
    // failure it stays empty until this method is called again.
    ad.reset();
    network->Load(AdFormat::AppOpen, AdsData::Instance().admob_app_open_ad_id,
                  [this, loaded = std::move(loaded)](std::shared_ptr<FullScreenAd> newAd, const std::string& error) {
                      if (!newAd)
                          return LogInfo("Failed to load the ad. (reason: {})", error);
                      ad = std::move(newAd);
                      loadTime = UtcNow();
                      LogInfo("Load app open ad at {}", ToLocal(loadTime).Write(DateForm::General));
                      if (loaded)
                          loaded();
                  });
}

bool AppOpenAdsManager::HasGap() const
{
    const AdsManager& others = *AdsManager::ins;
    if (others.isShowingRewardAds || others.isShowingFullVideoAds)
        return false;
    // The latest of the four times counts. With 100, 250, 0 and 200 and a gap of 30 seconds, the
    // next one may come from 280 on. Two of the manager's times start at 0, so the gap must also
    // pass after time 0.
    const float last = std::max({others.LastTimeShowAdsFullVideo(), others.LastTimeShowAdsFullVideo2(),
                                 others.LastTimeShowAdsReward(), lastTimeShowAppOpenAd});
    return float(Time::RealNow()) - last >= float(GameConfig::TIME_BETWEEN_NORMAL_ADS_AND_APP_OPEN_ADS);
}

bool AppOpenAdsManager::AppOpen_IsAdAvailable(bool checksGap) const
{
    return ad && (UtcNow() - loadTime).Hours() < ValidHours && (!checksGap || HasGap());
}

void AppOpenAdsManager::AppOpen_ShowAdIfAvailable(bool checksGap)
{
    if (isShowing || IsNewcomer() || !AppOpen_IsAdAvailable(checksGap) ||
        shownCount >= GameConfig::NUMBER_TIME_SHOW_APP_OPEN_ADS)
        return;
    isShowing = true; // set before it appears, so that no second one can follow meanwhile
    // Counts attempts, so one that fails to appear also uses up part of the limit.
    ++shownCount;
    ad->onOpened = [] { LogInfo("Displayed app open ad"); };
    ad->onClosed = [this] {
        LogInfo("Closed app open ad");
        // Only a closed advertisement starts a new gap; a failed attempt doesn't delay the next.
        lastTimeShowAppOpenAd = float(Time::RealNow());
        End();
    };
    ad->onFailedToShow = [this](const std::string& error) {
        LogInfo("Failed to present the ad (reason: {})", error);
        End();
    };
    ad->Show();
    AudioManager2& audio = AudioManager2::Instance();
    // `End` reads this flag. Setting it after `Show` is early enough, because the network must
    // call back in a later frame.
    wasMusicPlaying = audio.IsPlayingBGM();
    if (wasMusicPlaying)
        audio.PauseBGM();
}

/// Continues the background music only if it was playing before. Otherwise, the music of the menus would start during a
/// song.
void AppOpenAdsManager::End()
{
    isShowing = false;
    AppOpen_LoadAds();
    if (wasMusicPlaying)
        AudioManager2::Instance().PlayBGM();
}

void AppOpenAdsManager::OnPaused(bool isPaused)
{
    if (isPaused || Application::IsPausedByHang())
        return;
    LogInfo("App State is False");
    AppOpen_ShowAdIfAvailable(true);
}

} // namespace rvx
