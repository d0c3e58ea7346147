/// The calendar of login bonuses. The third day opens when the player has come on three different days, and stays open
/// until its rewards are taken.
///
///     # content/loginbonus/lanterns.asset
///     LoginBonusMaster  id=lanterns  days=[{day=1  rewards=[rewards/coins-20]  iconReward=ui/item/coin}]
#pragma once

#include "game/content/RewardData.h"

namespace rvx {

struct LoginBonusDayMaster {
    void Describe(engine::Describer&);

    int day = 0;         ///< opens when the player has come on this many days
    std::string dayText; ///< if empty, "DAY 1" and so on
    std::vector<engine::AssetRef<RewardData>> rewards;
    engine::SpriteRef iconReward;
};

class LoginBonusMaster : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string id; ///< part of the keys of the stored progress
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

    std::vector<LoginBonusRef> listLoginBonusMasters; ///< the first one that is valid now is used

    std::vector<LoginBonusRef> GetActiveMasters() const;
};

} // namespace rvx
