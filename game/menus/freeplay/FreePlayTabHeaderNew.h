/// One tab of the strip above the song list. Its view is reused for other tabs, like the rows of a list.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/List.h"

#include <memory>
#include <vector>

namespace rvx {

class FreePlayTabHeaderControllerNew;

/// The data of one tab.
struct FreePlayTabHeaderData {
    void Describe(engine::Describer&);

    int type = 0; ///< a tab of ListSongController or of the strip
    std::string text;
    int week = 0;
    std::string modId;
    engine::SpriteRef icon;
    bool active = false;
    bool isPinned = false; ///< an additional tab of the mod, further to the front
};
using TabRef = std::shared_ptr<FreePlayTabHeaderData>;

class FreePlayTabHeaderNew : public engine::CellView {
public:
    void Describe(engine::Describer&);

    /// Shown while the tab is selected, and while it isn't.
    std::vector<engine::Ref<engine::Object>> listObjectsEnable, listObjectsDisable;
    engine::Ref<engine::Image> icon;
    TabRef data;
    engine::Ref<FreePlayTabHeaderControllerNew> tabBar;

    void SetInfo(engine::Ref<FreePlayTabHeaderControllerNew> bar, TabRef record);
    virtual void SetTabEnable(bool isSelected);
    void RefreshCellView() override;
    void OnClickTabHeader();
};

} // namespace rvx
