/// The road through the weeks: one lantern for each mod, which opens into its weeks, and a search through all songs. It
/// scrolls at the same cost with any number of weeks. What is chosen here is shown by WeekSelect, and the other way
/// round.
#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/List.h"
#include "game/chart/Song.h"
#include "game/menus/weeks/WeekProgressionItem.h"

namespace rvx {

class ModListUI : public engine::Component, public engine::ListSource {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<ModListUI> ins;

    engine::Ref<WeekProgressionItem> weekItemPrefab;
    engine::Ref<engine::InputField> searchInputField;
    engine::Ref<engine::List> scroller;
    engine::Ref<engine::Object> requestSongButton; ///< there while nothing is found, and leads to the store
    engine::Ref<engine::Object> nothingFound;      ///< in its place while there is no store
    bool needReloadData = false;                   ///< at every next visit
    std::vector<WeekInfo> rows;
    int selectedWeek = 0;
    std::string lastSearchKey;

    void OnClickWeekItem(int week);
    void OnSelectWeekItem(int week); ///< WeekSelect shows this one
    void ReloadData();
    void UpdateState(int week, float tweenTime);
    void ScrollToWeek(int week, float tweenTime) { UpdateState(week, tweenTime); }
    void OnSearchValueChanged();
    void OnClickRequestSongButton();

    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

    int GetNumberOfCells(engine::List&) override { return int(rows.size()); }
    float GetCellViewSize(engine::List&, int) override { return 100; }
    engine::Ref<engine::CellView> GetCellView(engine::List&, int dataIndex, int cellIndex) override;

private:
    GameMode listedMode = GameMode::StoryMode; ///< whose weeks the rows are
    std::vector<std::string> listedWeeks;      ///< in their order, by which they are numbered

    void BuildModRows();
    void FindRows(const std::string& key);
    void TellNothingFound(bool isTold);
    void Toggle(size_t row);
    void Expand(size_t row);
    void Collapse(const std::string& modId);
    int RowOf(int week) const; ///< -1 without one
    int RowOf(std::string_view weekId) const;

    void Reload(bool keepsPlace);
    void RedrawConnectors();
    void DrawConnectors(WeekProgressionItem& item);
};

} // namespace rvx
