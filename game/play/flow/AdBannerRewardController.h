/// Who leaves a song through a banner and stays away long enough finds a lucky star on coming back.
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

    bool isGetReward = false; ///< once in each scene
    bool isHeld = false;      ///< the song, until the question is there
};

} // namespace rvx
