#include "game/menus/events/OwedEventRewards.h"

#include "game/data/PlayerDataPrefs.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/LevelController.h"
#include "game/menus/events/EventController.h"

#include <algorithm>

namespace rvx {

static bool CanBeTakenThere(const EventDataMaster& event, const EventWeekData& week)
{
    const LevelController& levels = *LevelController::ins;
    return levels.eventService.FindById(event.eventId) &&
           std::ranges::count(PlayableWeeks(levels, event), week.weekId, &EventWeekData::weekId) > 0;
}

/// Only the week that was cleared last can have something left: the event goes on when that is taken.
void BringOwedEventRewards()
{
    if (!LevelController::ins->songData)
        return;
    for (const auto& event : LevelController::ins->songData->eventDataMasters) {
        const EventWeekData* week = event ? LastClearedWeek(*event) : nullptr;
        if (week && !week->rewards.empty() && !PlayerDataPrefs::IsEventRewardReceived(event->eventId, week->weekId) &&
            !CanBeTakenThere(*event, *week))
            EventController::HandleReceiveReward(event->eventId, *week);
    }
}

} // namespace rvx
