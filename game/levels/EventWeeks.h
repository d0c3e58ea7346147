/// The weeks of an event that can be played.
#pragma once

#include "game/content/songs/EventData.h"

#include <vector>

namespace rvx {

class LevelController;

/// In their order, without those whose songs a server's list has dropped: nobody could pass them. The event counts only
/// these.
std::vector<EventWeekData> PlayableWeeks(const LevelController& levels, const EventDataMaster& event);

// How many are cleared is stored with those that are gone: else the next one would pass for cleared in their place.
int ClearedOfPlayable(const LevelController& levels, const EventDataMaster& event, int stored);
int ClearedToStore(const LevelController& levels, const EventDataMaster& event, int ofPlayable);

} // namespace rvx
