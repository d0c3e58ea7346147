/// A map that shows the current week and the weeks after it side by side. The screen after a finished week uses it to
/// show what follows.
#pragma once

#include "engine/ui/ScrollView.h"
#include "game/chart/WeekRelationship.h"
#include "game/menus/weeks/WeekProgressionItem.h"

namespace rvx {

class WeekProgressionUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<WeekProgressionUI> ins;

    engine::Ref<WeekProgressionItem> weekItemPrefab;
    engine::Ref<engine::Object> weekContainer;
    engine::Ref<engine::ScrollView> scrollRect;
    bool isMapLoaded = false;
    std::vector<engine::Ref<WeekProgressionItem>> weekItems;

    void LoadWeekProgression();
    void UpdateState();
    void UpdateState(int week, float duration);
    void ScrollToWeek(int week, float duration) { UpdateState(week, duration); }
    void ScrollToCurrent(float duration);
    void PlayAnimClearWeek(int week);
    /// Animates that the current week is finished and that it has unlocked others.
    void PlayAnimUnlockNextWeek();

    void OnEnabled() override { UpdateState(); }
    void OnStarted() override;

private:
    using Item = engine::Ref<WeekProgressionItem>;

    Item FindItem(int week) const;
    Item FindItem(std::string_view weekId) const;
    void DrawWeekLines();
    int SlotShift(const WeekProgressionItem& item, const WeekRelationship& weeks) const;
    void ShowOpened(Item current, const std::vector<Item>& next);
    void OnClickWeek(int week);
};

} // namespace rvx
