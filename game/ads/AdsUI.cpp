/*
 * Passes requests from a scene to the advertisement manager and raises the component's events from
 * its callbacks, which can run before the request returns.
 */
#include "game/ads/AdsUI.h"

#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/data/DebugLog.h"

namespace rvx {

using namespace engine;

DESCRIBE(AdsUI)
{
    FIELDS(onShowAds, onCloseAds, onRewardAds, onFailedAds, onSkipAds)
    CALLABLE(ShowRewardAds, ShowAds)
}

OwnedCall AdsUI::Raising(Event<>& event, const char* name)
{
    // Holds only a reference and a pointer, so `event` must be a member of this component and
    // `name` a literal.
    return {this, [&event, name] {
                DebugLog::Log("AdsUI {}", name);
                event.Raise();
            }};
}

void AdsUI::ShowRewardAds()
{
    AdsManager::ins->ShowRewardedAd(Raising(onRewardAds, "onRewardAds"), Raising(onFailedAds, "onFailedAds"),
                                    Raising(onSkipAds, "onSkipAds"), true);
}

void AdsUI::ShowAds(bool isMain)
{
    // This callback isn't an `OwnedCall`, so it checks by itself that the component still exists.
    auto tell = [self = Ref<AdsUI>(this)](bool isShown) {
        DebugLog::Log("AdsUI onShowAds: {}", isShown ? "True" : "False");
        if (self)
            (isShown ? self->onShowAds : self->onFailedAds).Raise();
    };
    AdsManager::ins->ShowAdsAndLoading(isMain, tell, Raising(onCloseAds, "onCloseAds"));
}

} // namespace rvx
