#include "game/content/songs/EventData.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE_ENUM(EventType, REGULAR)
DESCRIBE_ENUM(EventRewardType, MyCharacter, GirlFriend, OpponentCharacter, ArrowTheme)

DESCRIBE(EventWeekData) { FIELDS(weekId, weekName, gameDifficultMode) }

DESCRIBE(EventDataMaster)
{
    FIELDS(eventId, eventName, eventDescription, eventType, eventWeeksData, startTime, endTime)
    OPEN_CLASS()
}

DESCRIBE(EventReward) { FIELDS(weekIndex, rewardType, rewardId, rewardName, rewardIcon, number) }

DESCRIBE(EventWeekSetting) { FIELDS(index, weekName, hardMode) }

DESCRIBE(EventData) { FIELDS(eventId, eventName, listEventReward, listWeekSetting) }

} // namespace rvx
