/// Lets buttons of a scene show advertisements. The scene sets what happens afterwards.
///
///     Revive  from=ui/Button
///         +AdsUI  onRewardAds=[Panel.Open]  onFailedAds=[Notice.Show]
///         +Button  click=[AdsUI.ShowRewardAds]
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "game/ui/OwnedCall.h"

namespace rvx {

class AdsUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Raised when an interstitial of ShowAds appears, and when it has ended. If there is none to show, onFailedAds is
    /// raised.
    engine::Event<> onShowAds, onCloseAds;
    /// Exactly one of these is raised for each call of ShowRewardAds.
    engine::Event<> onRewardAds, onFailedAds, onSkipAds;

    void ShowRewardAds();
    void ShowAds(bool isMain);

private:
    OwnedCall Raising(engine::Event<>& event, const char* name);
};

} // namespace rvx
