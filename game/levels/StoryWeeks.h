/// The weeks that the story has. Others are only played free, so nobody can finish them.
#pragma once

#include "game/levels/WeekInfo.h"

#include <vector>

namespace rvx {

class LevelController;

/// In their order.
std::vector<WeekInfo> StoryWeeks(const LevelController& levels);
bool IsFirstWeekFinished(const LevelController& levels);

} // namespace rvx
