/*
 * Finds the rewards and settings of an event by week number, and records claimed rewards. A claim
 * is stored under a key made of the event id and the week, so it belongs to the week and not to a
 * single reward. ClaimWeekRewards collects the rewards of one week and passes each to ClaimReward,
 * which also unlocks the content.
 */
#include "game/content/songs/EventData.h"

#include "engine/object/Describe.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/StoredKey.h"

#include <algorithm>

namespace rvx {

DESCRIBE_ENUM(EventType, REGULAR)
DESCRIBE_ENUM(EventRewardType, MyCharacter, GirlFriend, OpponentCharacter, ArrowTheme)

DESCRIBE(EventWeekData) { FIELDS(weekId, weekName, gameDifficultMode, rewards) }

DESCRIBE(EventDataMaster)
{
    FIELDS(eventId, eventName, eventDescription, eventType, eventWeeksData, startTime, endTime)
    OPEN_CLASS()
}

DESCRIBE(EventReward) { FIELDS(weekIndex, rewardType, rewardId, rewardName, rewardIcon, number) }

DESCRIBE(EventWeekSetting) { FIELDS(index, weekName, hardMode) }

DESCRIBE(EventData) { FIELDS(eventId, eventName, listEventReward, listWeekSetting) }

static StoredKey ClaimKey(std::string_view eventId, int week) { return StoredKey(eventId, "_reward_", week); }

// Rewards of the same week share one key: after one reward of week 2 is claimed, this returns true
// for the others of week 2 too.
bool EventReward::IsClaimed(std::string_view eventId) const { return StoredInt(ClaimKey(eventId, weekIndex)) > 0; }

std::vector<EventReward> EventData::GetWeekRewards(int week) const
{
    std::vector<EventReward> rewards;
    std::ranges::copy_if(listEventReward, std::back_inserter(rewards),
                         [week](const EventReward& reward) { return reward.weekIndex == week; });
    return rewards;
}

const EventWeekSetting* EventData::GetWeekSetting(int week) const
{
    auto found = std::ranges::find(listWeekSetting, week, &EventWeekSetting::index);
    // Points into listWeekSetting, so the result is valid only until that list changes.
    return found == listWeekSetting.end() ? nullptr : &*found;
}

static std::string_view CollectionOf(EventRewardType type)
{
    switch (type) {
    case EventRewardType::GirlFriend:
        return "GF-";
    case EventRewardType::OpponentCharacter:
        return "OP-";
    case EventRewardType::ArrowTheme:
        return "NOTE-";
    // MyCharacter ends up here: its ids are stored without a prefix.
    default:
        return "";
    }
}

void EventData::ClaimReward(const EventReward& reward) const
{
    Store(ClaimKey(eventId, reward.weekIndex), 1);
    PlayerDataPrefs::SetUnlockFlag(CollectionOf(reward.rewardType), reward.rewardId, 1);
}

void EventData::ClaimWeekRewards(int week) const
{
    for (const EventReward& reward : GetWeekRewards(week))
        ClaimReward(reward);
}

} // namespace rvx
