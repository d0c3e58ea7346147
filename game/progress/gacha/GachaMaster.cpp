/*
 * Holds the settings of lanterns and their prizes, and works out which lanterns are open and how
 * many rounds the player can pay. The collection reads the clock and asks each lantern whether
 * that time lies within its start and end.
 */
#include "game/progress/gacha/GachaMaster.h"

#include "engine/object/Describe.h"
#include "game/core/GameClock.h"
#include "game/core/TimeWindow.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/progress/gacha/GachaPopup.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(GachaRewardMaster)
{
    FIELDS(name, reward, icon, customBgIcon, customColor, weight)
    RUNTIME(probFrom, probTo)
}

DESCRIBE(GachaMaster)
{
    FIELDS(id, itemRequire, numItemPerRound, description, descriptions, listRewards, startTime, endTime)
    FIELDS(customGachaPopup)
}

DESCRIBE(GachaMasterCollection) { FIELDS(listGachaMaster) }

const std::string& GachaMaster::DescriptionByCurrentLanguage() const
{
    return SettingController::InCurrentLanguage(descriptions, description);
}

bool GachaMaster::IsActive(DateTime now) const { return IsWithin(startTime, endTime, now, id); }

int GachaMaster::PayableRounds() const
{
    // This also keeps a zero out of the division below, and itemRequire isn't read for a free
    // lantern.
    if (numItemPerRound < 1)
        return 1; // rounds are free, so one more is always possible
    // The division rounds down: 12 items at 5 per round pay 2 rounds.
    return PlayerDataPrefs::GetGachaItemCount(itemRequire->id) / numItemPerRound;
}

std::vector<GachaMasterCollection::GachaRef> GachaMasterCollection::GetActiveGachaMasters() const
{
    // The time is read once, so all lanterns are judged at the same moment.
    const DateTime now = GameClock::Now();
    std::vector<GachaRef> active;
    // Empty entries are skipped, so callers can use each returned lantern without a null check.
    std::ranges::copy_if(listGachaMaster, std::back_inserter(active),
                         [now](const GachaRef& gacha) { return gacha && gacha->IsActive(now); });
    return active;
}

} // namespace rvx
