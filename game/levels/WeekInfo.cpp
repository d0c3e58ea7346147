/*
 * Copies a week's entry from one of its songs; without a mod name, the singer stands in, so
 * modName matches weekName.
 */
#include "game/levels/WeekInfo.h"

#include "engine/object/Describe.h"
#include "game/chart/Song.h"

namespace rvx {

DESCRIBE(WeekInfo) { FIELDS(week, weekId, weekName, modId, modName, iconMyPlayer, iconOP, canExpand, isExpand, isMainWeek) }

WeekInfo::WeekInfo(const Song& first)
    : week(first.week), weekId(first.weekId), weekName(first.singer), modId(first.ModOrWeekId()),
      modName(first.modName.empty() ? first.singer : first.modName), iconOP(first.opCharacterIcon)
{}

} // namespace rvx
