/// One tab of the strip above the song list. Like rows, its view serves one record after the other.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/List.h"

#include <memory>
#include <vector>

namespace rvx {

class FreePlayTabHeaderControllerNew;

/// What a tab stands for.
struct FreePlayTabHeaderData {
    void Describe(engine::Describer&);

    int type = 0; ///< of the song list, or one of the strip's own
    std::string text;
    int week = 0;
    std::string modId;
    engine::SpriteRef icon;
    bool active = false;
    bool isPinned = false; ///< a second tab of its mod, further to the front
};
using TabRef = std::shared_ptr<FreePlayTabHeaderData>;

class FreePlayTabHeaderNew : public engine::CellView {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> listObjectsEnable, listObjectsDisable; ///< shown while selected, while not
    engine::Ref<engine::Image> icon;
    TabRef data;
    engine::Ref<FreePlayTabHeaderControllerNew> tabBar;

    void SetInfo(engine::Ref<FreePlayTabHeaderControllerNew> bar, TabRef record);
    virtual void SetTabEnable(bool isSelected);
    void RefreshCellView() override;
    void OnClickTabHeader();
};

} // namespace rvx
