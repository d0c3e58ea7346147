#include "game/levels/EventWeeks.h"

#include "game/data/StoredKey.h"
#include "game/levels/LevelController.h"

#include <algorithm>

namespace rvx {

bool IsSungIn(const EventWeekData& week, const Song& song)
{
    return song.weekId == week.weekId && song.IsGameModeAvailable(GameMode::EventMode);
}

std::vector<EventWeekData> PlayableWeeks(const LevelController& levels, const EventDataMaster& event)
{
    std::vector<EventWeekData> weeks = event.eventWeeksData;
    const LevelController::Songs songs = levels.Catalogue();
    std::erase_if(weeks, [&](const EventWeekData& week) {
        return std::ranges::none_of(songs, [&](const SongRef& song) { return IsSungIn(week, *song); });
    });
    return weeks;
}

static StoredKey LastClearedKey(std::string_view eventId) { return StoredKey(eventId, "current-week-unlock-id"); }

void RememberClearedWeek(const EventDataMaster& event, std::string_view weekId)
{
    Store(LastClearedKey(event.eventId), weekId);
}

const EventWeekData* LastClearedWeek(const EventDataMaster& event)
{
    const std::vector<EventWeekData>& all = event.eventWeeksData;
    const auto last = std::ranges::find(all, StoredText(LastClearedKey(event.eventId)), &EventWeekData::weekId);
    return last == all.end() ? nullptr : &*last;
}

int ClearedWeeks(const LevelController& levels, const EventDataMaster& event)
{
    const std::vector<EventWeekData>& all = event.eventWeeksData;
    const EventWeekData* last = LastClearedWeek(event);
    const int stored = std::clamp(levels.GetCurrentWeekUnlock(), 0, int(all.size())); // earlier versions only count
    const int place = last ? int(last - all.data()) + 1 : stored;
    return int(std::ranges::count_if(PlayableWeeks(levels, event), [&](const EventWeekData& week) {
        return std::ranges::find(all, week.weekId, &EventWeekData::weekId) - all.begin() < place;
    }));
}

} // namespace rvx
