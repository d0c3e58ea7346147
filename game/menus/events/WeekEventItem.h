/// A row for events in the old format: a week, or the rewards of a week.
#pragma once

#include "engine/ui/Label.h"
#include "game/content/songs/EventData.h"

namespace rvx {

class WeekEventItem : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    enum class ItemType { week, reward };

    void Describe(engine::Describer&);

    ItemType type = ItemType::week;
    engine::Ref<engine::Label> txtName, txtHardMode;
    ObjectRef gGlow, gFinished, gNext;
    std::vector<engine::Ref<engine::Label>> listTxtTrackName;
    ObjectRef tRewardHolder, gPrefabRewardItem;
    EventWeekSetting weekSetting;
    std::vector<EventReward> rewardList;

    void SetData(const EventWeekSetting& setting);
    void SetData(std::vector<EventReward> rewards); ///< `rewards` are all those of one week, at least one

private:
    void LetCollect();
};

} // namespace rvx
