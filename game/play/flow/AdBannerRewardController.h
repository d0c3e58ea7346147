/// Gives a lucky star to players who click an advertisement banner during a song and stay away long enough.
#pragma once

#include "game/ads/AdsManager.h"

namespace rvx {

class GameController;

class AdBannerRewardController : public engine::Component, public IBannerClickReward {
public:
    void Describe(engine::Describer&);

    void SetTimeClickBanner() override;
    void CheckAndShowPopupAfterClickBanner() override;
    bool HoldPlay() override;

    void OnCreated() override;
    void OnSceneUnloaded(std::string_view) override { isGetReward = isHeld = false; }

private:
    void Hold(GameController& play);
    void ShowAwayTime(int seconds);

    bool isGetReward = false; ///< only once in each scene
    bool isHeld = false;      ///< the play stands still until the dialog is shown
};

} // namespace rvx
