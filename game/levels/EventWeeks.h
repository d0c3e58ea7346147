/// The weeks of an event that can be played.
#pragma once

#include "game/content/songs/EventData.h"

#include <vector>

namespace rvx {

class LevelController;

/// In their order, without those whose songs a server's list has dropped: nobody could pass them. The event counts only
/// these.
std::vector<EventWeekData> PlayableWeeks(const LevelController& levels, const EventDataMaster& event);

} // namespace rvx
