#include "game/levels/EventWeeks.h"

#include "game/data/StoredKey.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"

#include <algorithm>

namespace rvx {

bool IsSungIn(const EventWeekData& week, const Song& song)
{
    return song.weekId == week.weekId && song.IsGameModeAvailable(GameMode::EventMode);
}

std::vector<EventWeekData> PlayableWeeks(const EventDataMaster& event)
{
    std::vector<EventWeekData> weeks = event.eventWeeksData;
    const SongCatalog::Songs songs = SongCatalog::ins->Catalogue();
    std::erase_if(weeks, [&](const EventWeekData& week) {
        return std::ranges::none_of(songs, [&](const SongRef& song) { return IsSungIn(week, *song); });
    });
    return weeks;
}

static StoredKey LastClearedKey(std::string_view eventId) { return StoredKey(eventId, "current-week-unlock-id"); }

/// Returns the prefix of a stored week id. It contains the count of cleared weeks with which the id was stored.
static std::string CountText(int count) { return std::to_string(count) + ","; }

void RememberClearedWeek(const EventDataMaster& event, std::string_view weekId)
{
    Store(LastClearedKey(event.eventId), CountText(Weeks::ins->GetCurrentWeekUnlock()) + std::string(weekId));
}

const EventWeekData* LastClearedWeek(const EventDataMaster& event)
{
    const std::string stored = StoredText(LastClearedKey(event.eventId));
    const std::vector<EventWeekData>& all = event.eventWeeksData;
    const auto last = std::ranges::find(all, stored.substr(stored.find(',') + 1), &EventWeekData::weekId);
    return last == all.end() ? nullptr : &*last;
}

int ClearedWeeks(const EventDataMaster& event)
{
    const std::vector<EventWeekData>& all = event.eventWeeksData;
    const int stored = Weeks::ins->GetCurrentWeekUnlock();
    // The stored week may not belong to the count: earlier versions stored the count alone, and restoring a backup
    // keeps the larger count with the week of either device.
    const bool belongsToCount = StoredText(LastClearedKey(event.eventId)).starts_with(CountText(stored));
    const EventWeekData* last = belongsToCount ? LastClearedWeek(event) : nullptr;
    const int place = last ? int(last - all.data()) + 1 : std::clamp(stored, 0, int(all.size()));
    return int(std::ranges::count_if(PlayableWeeks(event), [&](const EventWeekData& week) {
        return std::ranges::find(all, week.weekId, &EventWeekData::weekId) - all.begin() < place;
    }));
}

} // namespace rvx
