/// The screen of a running event: its weeks from the first to the last, each sung at its own difficulty. Who has
/// cleared one takes its rewards, then goes on with the next.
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
    ObjectRef gWeekItem, gRewardItem; ///< the rows
    engine::Ref<engine::Label> txtName;
    engine::Ref<engine::Button> btnNext, btnQuit;
    engine::Ref<WeekEventItem> gRewardReceive; ///< for events of the older kind
    engine::Ref<engine::ScrollView> scrollbar;

    void OnStarted() override;

    void BuildWeekList();
    void OnNextClicked();
    void OnQuitClicked();
    static void HandleReceiveReward(const std::string& eventId, const EventWeekData& week);
    /// Of the older kind.
    void ReceiveReward(const std::vector<EventReward>& rewards, int week);

private:
    bool ReceiveLastWeek(); ///< false when nothing waits
    int WeekToPlay() const;
    void PlayWeek(int week);
    engine::Routine EnterWeek(SongRef song);
    engine::Routine CloseRewardPanel();

    std::shared_ptr<EventDataMaster> eventMaster;
    std::vector<EventWeekData> weeks;                            ///< of it, that can be played
    engine::Ref<WeekEventRewardRegularItemUI> currentRewardItem; ///< of the week that was cleared last
    bool isEntering = false;                                     ///< the first press wins
};

} // namespace rvx
