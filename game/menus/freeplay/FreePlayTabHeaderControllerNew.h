/// The strip of tabs above the song list: all, new and favourite songs, then the mods, pinned ones first. It also has
/// the search field. During a search, the strip only shows the mods of the songs that were found.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/InputField.h"
#include "game/data/GameMode.h"
#include "game/menus/freeplay/FreePlayTabHeaderNew.h"

namespace rvx {

class FreePlayController;

class FreePlayTabHeaderControllerNew : public engine::Component, public engine::ListSource {
public:
    using TabTemplate = engine::Ref<FreePlayTabHeaderNew>;
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    // Tabs that only this strip has, in addition to those of ListSongController
    static constexpr int TAB_PLAYER_INFO = 1000;
    static constexpr int TAB_SEARCH = 1001;
    static constexpr int TAB_SEPARATE = 1002;

    TabTemplate tabPlayerInfoPrefab, tabAllPrefab, tabNewPrefab, tabFavoritePrefab, tabHeaderPrefab, tabSearchPrefab;
    TabTemplate tabSeparatePrefab;
    engine::Ref<engine::List> scroller;
    engine::Ref<engine::Image> pinModButton, pinModIcon;
    engine::Ref<engine::InputField> searchInputField;
    ObjectRef searchButton, closeSearchButton;
    float sizeFactor = 1; ///< scales the tabs, whose normal sizes are for a canvas 640 units wide

    engine::Ref<FreePlayController> freePlayController;
    std::vector<TabRef> allTabs, shownTabs; ///< shownTabs has those of allTabs that are shown
    TabRef selectedTab;
    bool isSearching = false;

    void LoadListTabHeader(int type, std::string modId);
    void SetTabEnable(int type, const std::string& modId);
    void OnClickTabHeader(engine::Ref<FreePlayTabHeaderNew> tab);
    void UpdatePinModButton(int type, GameMode mode, const std::string& modId);
    void OnClickPinModButton();

    void Search(const std::string& text); ///< opens the search field and searches for the text
    void OpenSearchContainer();
    void CloseSearchContainer();
    void OnClickSearchButton();
    void OnSearchSongValueChanged();

    int GetNumberOfCells(engine::List&) override { return int(shownTabs.size()); }
    float GetCellViewSize(engine::List&, int dataIndex) override;
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

    void OnDisabled() override;

private:
    struct Look;
    Look LookOf(int type) const;
    void AddPinnedMods(const std::vector<FreePlayTabHeaderData>& mods);
    void AddMods(const std::vector<FreePlayTabHeaderData>& mods, int type, const std::string& modId);
    void SelectFirstActive(const std::vector<TabRef>& tabs);
    engine::Routine KeepSelectedInSight();
    void ShowSearch(bool isOpen);
};

} // namespace rvx
