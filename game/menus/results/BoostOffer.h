/// Offers help before a lost song is played again. An item of the player is spent on it; who has none can watch an
/// advertisement. Either answer starts the song.
#pragma once

#include "engine/ui/Label.h"
#include "game/ads/AdReward.h"
#include "game/data/BoostItemType.h"

namespace rvx {

class BoostOffer : public engine::Component {
public:
    void Describe(engine::Describer&);

    BoostItemType boostType = BoostItemType::Health;
    engine::Ref<engine::Label> txtNum;   ///< how many the player has
    engine::Ref<engine::Object> adsIcon; ///< shown when there is none

    void Use();
    void Decline();

    void OnEnabled() override;

private:
    void Boost();
    void Continue();

    AdReward ad;
};

} // namespace rvx
