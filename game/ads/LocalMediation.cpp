/*
 * Translates between the calls of a mediation and an IAdsNetwork on the same object. Init has to
 * come first, because it stores the events and finds the network. Each load passes the stored
 * events on to the advertisement or banner that it receives, and the ready and show calls then
 * work with the one kept last.
 */
#include "game/ads/LocalMediation.h"

#include "engine/object/Describe.h"
#include "engine/view/Screen.h"

namespace rvx {

using namespace engine;

DESCRIBE(LocalMediation) { BASES(IMediationNetwork) }

void LocalMediation::Init(const std::string&, MediationEvents newEvents)
{
    // Stored before the network starts, because its answer uses them.
    events = std::move(newEvents);
    network = GetObject().Get<IAdsNetwork>();
    network->Start([this] { events.initialised(); });
}

void LocalMediation::LoadInterstitial()
{
    network->Load(AdFormat::Interstitial, "", [this](std::shared_ptr<FullScreenAd> ad, const std::string& error) {
        // After a failed load the previous advertisement stays in place.
        if (!ad)
            return events.interstitialLoadFailed(error);
        ad->onClosed = events.interstitialClosed;
        ad->onFailedToShow = events.interstitialShowFailed;
        interstitial = std::move(ad);
    });
}

void LocalMediation::LoadRewardedVideo()
{
    network->Load(AdFormat::Rewarded, "", [this](std::shared_ptr<FullScreenAd> ad, const std::string& error) {
        if (!ad)
            return events.rewardedUnavailable(error);
        ad->onRewarded = events.rewarded;
        ad->onClosed = events.rewardedClosed;
        ad->onFailedToShow = events.rewardedShowFailed;
        rewarded = std::move(ad);
    });
}

/// Loads a banner, which replaces the last one.
void LocalMediation::LoadBanner()
{
    // The old view is released here. With LocalAds this also removes its strip, and the new view
    // begins as shown, whatever HideBanner did to the old one.
    banner = network->LoadBanner("", false);
    banner->onLoaded = events.bannerLoaded;
    banner->onClicked = events.bannerClicked;
    banner->onFailedToLoad = events.bannerLoadFailed;
}

void LocalMediation::DisplayBanner()
{
    if (banner)
        banner->Show();
}

void LocalMediation::HideBanner()
{
    if (banner)
        banner->Hide();
}

float LocalMediation::DeviceScreenWidth() const { return float(Screen::Width()); }

} // namespace rvx
