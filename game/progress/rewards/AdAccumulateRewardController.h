/// Rewards players for watching interstitial advertisements. Each one ticks a box, and a full row of boxes pays a
/// reward at once. The configuration (NROAAPD) limits the rewards a day; 0 switches them off. While rewards are left, a
/// dialog shows the boxes before each of these advertisements.
#pragma once

#include "game/ads/AdsManager.h"
#include "game/content/RewardData.h"

namespace rvx {

class AdAccumulateRewardPopup;

struct ListRewardData : engine::Asset {
    void Describe(engine::Describer&);

    /// In the order of a day. After the last reward, the first one comes again.
    std::vector<engine::AssetRef<RewardData>> listRewardData;
};

class AdAccumulateRewardController : public engine::Component, public IAdWatchTrack {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<AdAccumulateRewardController> ins;

    bool isShowing = false;

    void OnWatchAd(std::function<void()> goOn) override;
    void CountNumberTimeWatchAd() override;
    void Hide();

    /// Returns the reward for the row that is being filled, or null if there are no rewards.
    engine::AssetRef<RewardData> NextReward() const;

    void OnCreated() override;
    void OnStarted() override;

private:
    using PopupRef = engine::Ref<AdAccumulateRewardPopup>;

    void BeginNewDay();
    bool IsOn() const;
    PopupRef PopupForScreen();

    bool isDayChecked = false;
    engine::AssetRef<ListRewardData> listRewardData;
    PopupRef portraitPopup, landscapePopup; ///< created when they are first needed
};

} // namespace rvx
