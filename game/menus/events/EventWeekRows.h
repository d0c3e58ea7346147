/// The rows of the event screen: a week with its songs, and below it the rewards for finishing it.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/content/songs/EventData.h"

namespace rvx {

class WeekEventRegularItemUI : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    engine::Ref<engine::Label> txtName;
    ObjectRef iconEasy, iconNormal, iconHard, iconHell;
    engine::Ref<engine::Image> bg;
    ObjectRef gFinished;
    ObjectRef gNext; ///< the line to the row below
    std::vector<engine::Ref<engine::Label>> listTxtTrackName;

    void SetData(int weekIndex, int weekCount, const EventWeekData& week);
};

class WeekEventRewardRegularItemUI : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    engine::Ref<engine::Image> bg;
    ObjectRef gFinished, gNext;
    ObjectRef tRewardHolder;
    ObjectRef gPrefabRewardItem; ///< a picture, with a text on it or below

    void SetData(std::string eventId, int weekIndex, int weekCount, const EventWeekData& week);
    /// Changes only the look of the row.
    void UpdateReceivedRewardStatus(bool reached, bool received);
    /// Shows the rewards as taken. The row can't be tapped any more.
    void ShowReceived();

private:
    void Collect();

    std::string shownEvent;
    EventWeekData shownWeek;
};

/// Adds a picture with a text for one reward.
void AddRewardItem(engine::Ref<engine::Object> prefab, engine::Ref<engine::Object> holder, engine::SpriteRef icon,
                   std::string text);

} // namespace rvx
