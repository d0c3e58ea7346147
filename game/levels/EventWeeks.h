/// The weeks of an event that can be played.
#pragma once

#include "game/chart/Song.h"
#include "game/content/songs/EventData.h"

#include <string_view>
#include <vector>

namespace rvx {

bool IsSungIn(const EventWeekData& week, const Song& song);
/// Returns the event's weeks in their order. Leaves out weeks whose songs are missing in the current song list, because
/// the player could never finish them.
std::vector<EventWeekData> PlayableWeeks(const EventDataMaster& event);

/// Returns how many of the playable weeks are finished in the current round. These are all weeks up to the one that was
/// cleared last, even if a newer list has moved it.
int ClearedWeeks(const EventDataMaster& event);
/// Returns null if no week was cleared yet, or if the event no longer has that week.
const EventWeekData* LastClearedWeek(const EventDataMaster& event);
/// Stores the week that was cleared last. Must be called after the count of cleared weeks was stored.
void RememberClearedWeek(const EventDataMaster& event, std::string_view weekId);

} // namespace rvx
