/// The calendar of rewards for coming back. A day opens when the player has come on so many days, and waits until its
/// rewards are taken.
///
///     # content/loginbonus/lanterns.asset
///     LoginBonusMaster  id=lanterns  days=[{day=1  rewards=[rewards/coins-20]  iconReward=ui/item/coin}]
#pragma once

#include "game/content/RewardData.h"

namespace rvx {

struct LoginBonusDayMaster {
    void Describe(engine::Describer&);

    int day = 0;         ///< opens with this day of coming
    std::string dayText; ///< empty: "DAY 1"
    std::vector<engine::AssetRef<RewardData>> rewards;
    engine::SpriteRef iconReward;
};

class LoginBonusMaster : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string id; ///< what is stored goes by it
    std::vector<LoginBonusDayMaster> days;
    std::string startTime, endTime; ///< empty: no limit

    bool HasRewardToClaim() const;
    bool IsFinished() const; ///< all days are claimed
    bool CanClaimDay(const LoginBonusDayMaster& day) const;
};
using LoginBonusRef = engine::AssetRef<LoginBonusMaster>;

class LoginBonusCollection : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<LoginBonusRef> listLoginBonusMasters; ///< the first one in force counts

    std::vector<LoginBonusRef> GetActiveMasters() const;
};

} // namespace rvx
