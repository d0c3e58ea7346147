/// Simple rows of tabs above a song list, for screens without pinned tabs. One row reports the selected tab to the free
/// play screen, another one fills the list of songs for practice itself.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "game/menus/freeplay/FreePlayTabHeaderNew.h"
#include "game/menus/freeplay/ListSongController.h"
#include "game/ui/controls/Tabs.h"

#include <functional>
#include <string>
#include <vector>

namespace rvx {

class FreePlayController;
struct WeekInfo;

class FreePlayTabHeader : public TabHeader {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> icon;
    int week = 0; ///< the first week of the mod
    std::string modId;

    /// Sets the picture. If `sprite` is null, the picture of the template stays.
    void SetIcon(engine::SpriteRef sprite);
};
using TabHeaderRef = engine::Ref<FreePlayTabHeader>;

/// The common base of both rows of tabs.
class SongTabBar : public TabController {
public:
    void Describe(engine::Describer&);

    TabHeaderRef tabAllPrefab, tabNewPrefab, tabFavoritePrefab;
    TabHeaderRef tabHeaderPrefab;           ///< for the tabs of mods
    engine::Ref<engine::Object> gSearchBox; ///< placed behind the tabs

    void OnStarted() override {}

protected:
    /// Adds a tab. A press selects it, then calls `onPress`.
    TabHeaderRef AddTab(TabHeaderRef source, std::string_view label, std::function<void()> onPress);
    TabHeaderRef AddMod(const WeekInfo& mod, std::function<void(std::string modId)> onPress);
    void Finish();
    /// Returns the first week of each mod, in the order of the weeks. Can skip locked weeks.
    static std::vector<WeekInfo> GetListModInfo(bool onlyUnlocked);
};

class FreePlayTabHeaderController : public SongTabBar {
public:
    void Describe(engine::Describer&);

    engine::Ref<FreePlayController> freePlayController;

    void LoadListTabHeader(int tab, std::string id);
    void SetTabEnable(int tab, const std::string& id);
};

class PracticeFreePlayTabHeaderController : public SongTabBar {
public:
    void Describe(engine::Describer&);

    engine::Ref<ListSongController> listSongController;

    void OnStarted() override { BuildTabHeaders(); }

private:
    void BuildTabHeaders();
};

/// A search field among the tabs of the strip. Each typed letter updates the list.
class FreePlayTabHeaderSearch : public FreePlayTabHeaderNew {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> searchInputField;

    void OnSearchValueChanged();
    void SetTabEnable(bool) override {} ///< never looks selected
};

} // namespace rvx
