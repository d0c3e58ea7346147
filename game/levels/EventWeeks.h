/// The weeks of an event that can be played.
#pragma once

#include "game/chart/Song.h"
#include "game/content/songs/EventData.h"

#include <string_view>
#include <vector>

namespace rvx {

bool IsSungIn(const EventWeekData& week, const Song& song);
/// In their order, without those whose songs a server's list has dropped: nobody could pass them. The event counts only
/// these.
std::vector<EventWeekData> PlayableWeeks(const EventDataMaster& event);

/// How many of them the player has behind him in the present round: all up to the one that was cleared last, wherever
/// a newer list has put it.
int ClearedWeeks(const EventDataMaster& event);
/// None before the first one, or when the event has lost it.
const EventWeekData* LastClearedWeek(const EventDataMaster& event);
/// Behind the count that has just been stored.
void RememberClearedWeek(const EventDataMaster& event, std::string_view weekId);

} // namespace rvx
