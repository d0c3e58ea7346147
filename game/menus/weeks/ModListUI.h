/// The list of weeks, with a search through all songs. Each mod is one lantern, which expands into the weeks of the
/// mod. Scrolling costs the same for any number of weeks. WeekSelect also shows a week that is selected here, and the
/// other way round.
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
    engine::Ref<engine::Object> requestSongButton; ///< shown if a search finds nothing; opens the store
    engine::Ref<engine::Object> nothingFound;      ///< shown instead if there is no store
    bool needReloadData = false;                   ///< rebuild the rows at every visit from now on
    std::vector<WeekInfo> rows;
    int selectedWeek = 0; ///< while a search hides the chosen week, the first one that was found
    std::string lastSearchKey;

    void OnClickWeekItem(int week);
    void OnSelectWeekItem(int week); ///< called when WeekSelect shows another week
    /// Returns false if the player searches for something else.
    bool IsFound(int week) const { return lastSearchKey.empty() || RowOf(week) >= 0; }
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
    int chosenWeek = 0;                        ///< selected by the player; selected again when the search ends
    GameMode listedMode = GameMode::StoryMode; ///< the mode whose weeks are in the rows
    std::vector<std::string> listedWeeks;      ///< ids of all weeks in their order, which gives them their numbers

    void BuildModRows();
    void FindRows(const std::string& key);
    void TellNothingFound(bool isTold);
    void Select(int week);
    void Toggle(size_t row);
    void Expand(size_t row);
    void Collapse(const std::string& modId);
    int RowOf(int week) const; ///< -1 if the week has no row
    int RowOf(std::string_view weekId) const;

    void Reload(bool keepsPlace);
    void RedrawConnectors();
    void DrawConnectors(WeekProgressionItem& item);
};

} // namespace rvx
