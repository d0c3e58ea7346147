#include "game/menus/events/OwedEventRewards.h"

#include "game/data/PlayerDataPrefs.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/events/EventController.h"

#include <algorithm>

namespace rvx {

static bool CanBeTakenThere(const EventDataMaster& event, const EventWeekData& week)
{
    return ModeChoice::ins->eventService.FindById(event.eventId) &&
           std::ranges::count(PlayableWeeks(event), week.weekId, &EventWeekData::weekId) > 0;
}

/// Checks only the week that was finished last. Earlier ones have no rewards left, because the event only continues
/// after they are taken.
void GiveOwedEventRewards()
{
    if (!SongCatalog::ins->songData)
        return;
    for (const auto& event : SongCatalog::ins->songData->eventDataMasters) {
        const EventWeekData* week = event ? LastClearedWeek(*event) : nullptr;
        if (week && !week->rewards.empty() && !PlayerDataPrefs::IsEventRewardReceived(event->eventId, week->weekId) &&
            !CanBeTakenThere(*event, *week))
            EventController::HandleReceiveReward(event->eventId, *week);
    }
}

} // namespace rvx
