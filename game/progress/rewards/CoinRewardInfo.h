/// The coins and items that a play has earned, and the offer to multiply the coins once for an advertisement. The coins
/// shown were granted before; only those of the offer are granted here.
///
///     panel->SetInfo(25, 1);
///     panel->SetItemRewardInfo(items);
///     panel->OnBoostCoinCallback.Add(this, [this] { Fly(panel->numCoinBoosted); });
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/progress/rewards/ItemMaster.h"

#include <memory>
#include <vector>

namespace rvx {

class CoinRewardInfo : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    engine::Ref<engine::Label> coinText;
    engine::Ref<engine::Label> boostCoinText, boostCoinText2; ///< the factor that a press would win now
    ObjectRef boostCoinButton;
    engine::Event<> OnBoostCoinCallback; ///< the extra coins are in the player's balance
    int numCoinBoosted = 0;              ///< these coins
    bool isCoinBoosted = false;
    int numCoin = 0;
    std::vector<ObjectRef> listItemReward; ///< slots, with an icon and a number for each
    std::vector<engine::Ref<engine::Image>> listItemRewardIcon;
    std::vector<engine::Ref<engine::Label>> listItemRewardNum;
    ObjectRef buttonGacha;                       ///< may be missing
    engine::Ref<engine::Slider> boostCoinSlider; ///< sweeps over the factors
    float lastSliderValue = 0;
    int coinTimes = 1;

    void SetInfo(int coins, int times); ///< the factor of the singer's skill is in the coins already
    void SetItemRewardInfo(const std::vector<std::shared_ptr<GachaItemData>>& items);
    void OnBoostCoin();
    void OpenLanterns(); ///< those of the scene

private:
    void StartBoostSlider();
    void OnBoostSliderUpdate();
    void OnBoostCoinSuccess();
    void OnBoostCoinFail();
    void OnBoostCoinSkip();

    bool isWaitingForAd = false; ///< a second press would be paid twice
};

} // namespace rvx
