/*
 * Decides which login bonuses are running and which of their days can be claimed. The progress
 * itself is read from PlayerDataPrefs under the id of the master.
 */
#include "game/progress/loginbonus/LoginBonus.h"

#include "engine/object/Describe.h"
#include "game/core/GameClock.h"
#include "game/core/TimeWindow.h"
#include "game/data/PlayerDataPrefs.h"

#include <algorithm>

namespace rvx {

DESCRIBE(LoginBonusDayMaster) { FIELDS(day, dayText, rewards, iconReward) }
DESCRIBE(LoginBonusMaster) { FIELDS(id, days, startTime, endTime) }
DESCRIBE(LoginBonusCollection) { FIELDS(listLoginBonusMasters) }

// On login day 3, days 1 to 3 are open, except those already claimed.
bool LoginBonusMaster::CanClaimDay(const LoginBonusDayMaster& day) const
{
    return day.day <= PlayerDataPrefs::GetLoginDay(id) && !PlayerDataPrefs::IsLoginBonusRewardClaimed(id, day.day);
}

bool LoginBonusMaster::HasRewardToClaim() const
{
    return std::ranges::any_of(days, [this](const LoginBonusDayMaster& day) { return CanClaimDay(day); });
}

bool LoginBonusMaster::IsFinished() const
{
    // A master without days counts as finished, because all_of is true for an empty list.
    return std::ranges::all_of(days, [this](const LoginBonusDayMaster& day) {
        return PlayerDataPrefs::IsLoginBonusRewardClaimed(id, day.day);
    });
}

std::vector<LoginBonusRef> LoginBonusCollection::GetActiveMasters() const
{
    std::vector<LoginBonusRef> active;
    const engine::DateTime now = GameClock::Now();
    std::ranges::copy_if(listLoginBonusMasters, std::back_inserter(active), [now](const LoginBonusRef& master) {
        // The null check must come first, since the dates are read through the pointer.
        return master && IsWithin(master->startTime, master->endTime, now, master->id);
    });
    return active;
}

} // namespace rvx
