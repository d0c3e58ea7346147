/// Plain rows of tabs above a list of songs, for screens that need no pins and no search: one that reports to the free
/// play screen, one that fills a list of songs to practise by itself.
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
    int week = 0; ///< the first one of the mod that it stands for
    std::string modId;

    /// None: the template's own picture stays.
    void SetIcon(engine::SpriteRef sprite);
};
using TabHeaderRef = engine::Ref<FreePlayTabHeader>;

/// What both rows have in common.
class SongTabBar : public TabController {
public:
    void Describe(engine::Describer&);

    TabHeaderRef tabAllPrefab, tabNewPrefab, tabFavoritePrefab;
    TabHeaderRef tabHeaderPrefab;           ///< of a mod
    engine::Ref<engine::Object> gSearchBox; ///< comes behind the tabs

    void OnStarted() override {}

protected:
    /// A press selects the tab, then makes the call.
    TabHeaderRef AddTab(TabHeaderRef source, std::string_view label, std::function<void()> onPress);
    TabHeaderRef AddMod(const WeekInfo& mod, std::function<void(std::string modId)> onPress);
    void Finish();
    /// The first week of each mod, in the order of the weeks.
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

/// A field among the tabs of the strip: the list follows each letter.
class FreePlayTabHeaderSearch : public FreePlayTabHeaderNew {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> searchInputField;

    void OnSearchValueChanged();
    void SetTabEnable(bool) override {} ///< never looks selected
};

} // namespace rvx
