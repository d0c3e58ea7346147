/// Timed events: weeks of songs with rewards. The song catalogue carries them.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"
#include "game/content/RewardData.h"
#include "game/data/GameMode.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

enum class EventType { REGULAR };

/// One week of an event: the songs with this week's id.
struct EventWeekData {
    void Describe(engine::Describer&);

    std::string weekId;
    std::string weekName;
    Difficulty gameDifficultMode = Difficulty::easy;
    std::vector<engine::AssetRef<RewardData>> rewards; ///< for the whole week, once
};

class EventDataMaster : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string eventId;
    std::string eventName;
    std::string eventDescription;
    EventType eventType = EventType::REGULAR;
    std::vector<EventWeekData> eventWeeksData;
    std::string startTime; ///< local time, 07/01/2026 09:00:00PM; empty: no limit
    std::string endTime;
};

/// What the older form of events unlocks.
enum class EventRewardType { MyCharacter, GirlFriend, OpponentCharacter, ArrowTheme };

struct EventReward {
    void Describe(engine::Describer&);

    int weekIndex = 0;
    EventRewardType rewardType = EventRewardType::MyCharacter;
    std::string rewardId;
    std::string rewardName;
    engine::SpriteRef rewardIcon;
    int number = 1;

    bool IsClaimed(std::string_view eventId) const;
};

struct EventWeekSetting {
    void Describe(engine::Describer&);

    int index = 0;
    std::string weekName;
    Difficulty hardMode = Difficulty::easy;
};

/// The older form.
struct EventData {
    void Describe(engine::Describer&);

    std::string eventId;
    std::string eventName;
    std::vector<EventReward> listEventReward;
    std::vector<EventWeekSetting> listWeekSetting;

    std::vector<EventReward> GetWeekRewards(int week) const;
    const EventWeekSetting* GetWeekSetting(int week) const; ///< may be none
    void ClaimReward(const EventReward& reward) const;
    void ClaimWeekRewards(int week) const;
};

} // namespace rvx
