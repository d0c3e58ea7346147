/// Tabs. A header without a controller above it is a separate switch that is on or off.
///
///     Tabs
///         +TabController
///         New  from=ui/Tab
///             +TabHeader  text=Text  listObjActive=[Pages/New]  onActive=[Songs.ShowNew]
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/ui/Label.h"

#include <vector>

namespace rvx {

class TabController;

class TabHeader : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool active = false;                                    ///< changed by setActive
    std::vector<engine::Ref<engine::Object>> listObjActive; ///< shown while it is selected
    engine::Ref<engine::Object> objInActive;                ///< shown while it is not
    engine::Ref<engine::Label> text;                        ///< takes the game's main colour while it is selected
    engine::Event<> onActive, onInActive;                   ///< called by each setActive, even if nothing changes

    /// Selects or deselects the tab. Before a tab is selected, all tabs of its controller are deselected.
    void setActive(bool value);

    void OnStarted() override;

private:
    engine::Ref<TabController> tabController;
};

class TabController : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Finds all headers below this object. Call it again after adding some.
    void Init();
    void DisableAllTab();

    void OnStarted() override { Init(); }

private:
    std::vector<engine::Ref<TabHeader>> tabs;
};

} // namespace rvx
