/*
 * Filters the events of the song catalogue by the current time. The lookups by type and id, and
 * the list of week ids, go through FindAllActive, which builds its list anew on each call, so the
 * answers can change as time passes. SelectEvent alone keeps a result, in currentEvent.
 */
#include "game/levels/ActiveEventFinder.h"

#include "engine/object/Type.h"
#include "game/content/songs/SongData.h"
#include "game/core/GameClock.h"
#include "game/core/TimeWindow.h"
#include "game/data/GameConfig.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/SongCatalog.h"

#include <algorithm>

namespace rvx {

std::vector<ActiveEventFinder::Event> ActiveEventFinder::FindAllActive() const
{
    std::vector<Event> found;
    // PlayableWeeks dereferences SongCatalog::ins without a test, so this check has to come first.
    if (GameConfig::EVENT_SYSTEM_ENABLE == 0 || !SongCatalog::ins || !SongCatalog::ins->songData)
        return found;
    const engine::DateTime now = GameClock::Now();
    std::ranges::copy_if(SongCatalog::ins->songData->eventDataMasters, std::back_inserter(found),
                         [&](const Event& event) {
                             // Null entries drop out before they are dereferenced. An event within
                             // its time is still left out if none of its weeks has a song.
                             return event && IsWithin(event->startTime, event->endTime, now, event->eventId) &&
                                    !PlayableWeeks(*event).empty();
                         });
    return found;
}

// Returns the first match in catalogue order, or null.
template<class Test>
static ActiveEventFinder::Event First(const std::vector<ActiveEventFinder::Event>& events, Test test)
{
    auto found = std::ranges::find_if(events, test);
    return found == events.end() ? nullptr : *found;
}

ActiveEventFinder::Event ActiveEventFinder::FindByType(EventType type) const
{
    return First(FindAllActive(), [&](const Event& event) { return event->eventType == type; });
}

ActiveEventFinder::Event ActiveEventFinder::FindById(std::string_view eventId) const
{
    return First(FindAllActive(), [&](const Event& event) { return event->eventId == eventId; });
}

std::vector<std::string> ActiveEventFinder::ActiveWeekIds() const
{
    std::vector<std::string> ids;
    // Takes the weeks from the event, not from PlayableWeeks, so weeks without songs are included.
    for (const Event& event : FindAllActive())
        for (const EventWeekData& week : event->eventWeeksData)
            ids.push_back(week.weekId);
    return ids;
}

void ActiveEventFinder::SelectEvent(std::string_view eventId)
{
    if (Event event = FindById(eventId); event && event->eventType == EventType::REGULAR)
        currentEvent = event;
}

std::string ActiveEventFinder::BannerScreenType(EventType type)
{
    const engine::EnumInfo::Entry* entry = engine::EnumOf<EventType>().Find(int64_t(type));
    // A value without an entry gives just "event_".
    return "event_" + std::string(entry ? entry->name : "");
}

} // namespace rvx
