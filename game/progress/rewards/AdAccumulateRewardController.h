/// Advertisements that were watched add up: each ticks a box, and a full row pays a reward at once, so many times a day
/// (NROAAPD; 0 is never). Its window opens before each interstitial that a screen asks for.
#pragma once

#include "game/ads/AdsManager.h"
#include "game/content/RewardData.h"

namespace rvx {

class AdAccumulateRewardPopup;

struct ListRewardData : engine::Asset {
    void Describe(engine::Describer&);

    std::vector<engine::AssetRef<RewardData>> listRewardData; ///< the first of a day first, then round
};

class AdAccumulateRewardController : public engine::Component, public IAdWatchTrack {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<AdAccumulateRewardController> ins;

    bool isShowing = false;

    void OnWatchAd(std::function<void()> goOn) override;
    void CountNumberTimeWatchAd() override;
    void Hide();

    /// For the row that is being filled.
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
    PopupRef portraitPopup, landscapePopup; ///< made when they are first needed
};

} // namespace rvx
