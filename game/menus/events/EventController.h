/// The screen of a running event. Its weeks are played from the first to the last, each at its own difficulty. After a
/// week is finished, the player takes its rewards, and then goes on with the next one.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "game/levels/SceneController.h"
#include "game/menus/events/EventWeekRows.h"
#include "game/menus/events/WeekEventItem.h"

namespace rvx {

class EventController : public SceneController {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    ObjectRef tListHolder;
    ObjectRef gWeekItem, gRewardItem; ///< templates of the rows
    engine::Ref<engine::Label> txtName;
    engine::Ref<engine::Button> btnNext, btnQuit;
    engine::Ref<WeekEventItem> gRewardReceive; ///< for events in the old format
    engine::Ref<engine::ScrollView> scrollbar;

    void OnStarted() override;

    void BuildWeekList();
    void OnNextClicked();
    void OnQuitClicked();
    static void HandleReceiveReward(const std::string& eventId, const EventWeekData& week);
    /// Gives the rewards of an event in the old format.
    void ReceiveReward(const std::vector<EventReward>& rewards, int week);

private:
    bool ReceiveLastWeek(); ///< false if no reward is waiting
    int WeekToPlay() const;
    void PlayWeek(int week);
    engine::Routine EnterWeek(SongRef song);
    engine::Routine CloseRewardPanel();

    std::shared_ptr<EventDataMaster> eventMaster;
    std::vector<EventWeekData> weeks;                            ///< the weeks of the event that can be played
    engine::Ref<WeekEventRewardRegularItemUI> currentRewardItem; ///< of the week that was finished last
    /// a week is being started, further presses are ignored
    bool isEntering = false;
};

} // namespace rvx
