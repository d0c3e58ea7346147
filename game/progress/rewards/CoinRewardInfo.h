/// Shows the coins and items that a play has earned, and offers to multiply the coins once for watching an
/// advertisement. The earned coins are already in the player's balance. This class only adds the extra ones.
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
    /// The factor that the player gets by pressing the button now.
    engine::Ref<engine::Label> boostCoinText, boostCoinText2;
    ObjectRef boostCoinButton;
    engine::Event<> OnBoostCoinCallback; ///< called after the extra coins were added to the player's balance
    int numCoinBoosted = 0;              ///< the number of extra coins
    bool isCoinBoosted = false;
    int numCoin = 0;
    std::vector<ObjectRef> listItemReward; ///< slots, each with an icon and a number
    std::vector<engine::Ref<engine::Image>> listItemRewardIcon;
    std::vector<engine::Ref<engine::Label>> listItemRewardNum;
    ObjectRef buttonGacha;                       ///< may be null
    engine::Ref<engine::Slider> boostCoinSlider; ///< moves back and forth over the factors
    float lastSliderValue = 0;
    int coinTimes = 1;

    void SetInfo(int coins, int times); ///< `coins` already includes the factor of the singer's skill
    void SetItemRewardInfo(const std::vector<std::shared_ptr<GachaItemData>>& items);
    void OnBoostCoin();
    void OpenLanterns(); ///< opens the lanterns of the scene, if it has any

private:
    void StartBoostSlider();
    void OnBoostSliderUpdate();
    void OnBoostCoinSuccess();
    void OnBoostCoinFail();
    void OnBoostCoinSkip();

    bool isWaitingForAd = false; ///< true while the advertisement runs: a second press would pay twice
};

} // namespace rvx
