/*
 * Switches a tab's objects, colour and events together, and lets a controller keep one tab
 * selected. A header looks up its controller when it starts; until then it acts as a separate
 * switch.
 */
#include "game/ui/controls/Tabs.h"

#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(TabHeader)
{
    FIELDS(listObjActive, objInActive, text, onActive, onInActive)
    RUNTIME(active)
    CALLABLE(setActive)
}

DESCRIBE(TabController) { CALLABLE(Init, DisableAllTab) }

void TabHeader::OnStarted() { tabController = GetObject().GetInParents<TabController>(); }

void TabHeader::setActive(bool value)
{
    // The nested calls pass false and skip this branch, so they don't recurse.
    if (tabController && value && !active)
        tabController->DisableAllTab();
    active = value;
    for (const Ref<Object>& object : listObjActive)
        if (object)
            object->SetActive(value);
    if (objInActive)
        objInActive->SetActive(!value);
    if (text)
        text->SetColor(value ? GameConfig::mainColor : Color{});
    (value ? onActive : onInActive)();
}

void TabController::Init() { tabs = GetObject().AllInChildren<TabHeader>(true); }

void TabController::DisableAllTab()
{
    // Looping by index stays valid if an onInActive handler calls Init and replaces the list.
    for (size_t i = 0; i < tabs.size(); ++i)
        if (Ref<TabHeader> tab = tabs[i])
            tab->setActive(false);
}

} // namespace rvx
