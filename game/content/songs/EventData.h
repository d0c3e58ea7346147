/// Events that run for a limited time: weeks of songs with rewards. They are part of the song catalogue.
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
    std::vector<engine::AssetRef<RewardData>> rewards; ///< given once, for the whole week
};

class EventDataMaster : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string eventId;
    std::string eventName;
    std::string eventDescription;
    EventType eventType = EventType::REGULAR;
    std::vector<EventWeekData> eventWeeksData;
    std::string startTime; ///< local time, as in 07/31/2026 09:00:00PM; empty: no limit
    std::string endTime;
};

/// The kinds of content that an event in the older format can unlock.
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

/// An event in the older format.
struct EventData {
    void Describe(engine::Describer&);

    std::string eventId;
    std::string eventName;
    std::vector<EventReward> listEventReward;
    std::vector<EventWeekSetting> listWeekSetting;

    std::vector<EventReward> GetWeekRewards(int week) const;
    const EventWeekSetting* GetWeekSetting(int week) const; ///< null if there is none
    void ClaimReward(const EventReward& reward) const;
    void ClaimWeekRewards(int week) const;
};

} // namespace rvx
