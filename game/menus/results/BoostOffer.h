/// Offers a boost item before a lost song is played again. Players who have none can watch an advertisement to get one.
/// The song starts whether they accept or decline.
#pragma once

#include "engine/ui/Label.h"
#include "game/ads/AdReward.h"
#include "game/data/BoostItemType.h"

namespace rvx {

class BoostOffer : public engine::Component {
public:
    void Describe(engine::Describer&);

    BoostItemType boostType = BoostItemType::Health;
    engine::Ref<engine::Label> txtNum;   ///< how many of these items the player has
    engine::Ref<engine::Object> adsIcon; ///< shown if the player has none

    void Use();
    void Decline();

    void OnEnabled() override;

private:
    void Boost();
    void Continue();

    AdReward ad;
};

} // namespace rvx
