/// Advertisements for buttons of a scene: the screen says there what follows.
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

    engine::Event<> onShowAds, onCloseAds;               ///< of a full-screen one
    engine::Event<> onRewardAds, onFailedAds, onSkipAds; ///< exactly one of them follows ShowRewardAds

    void ShowRewardAds();
    void ShowAds(bool isMain);

private:
    OwnedCall Raising(engine::Event<>& event, const char* name);
};

} // namespace rvx
