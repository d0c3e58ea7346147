/*
 * Ties a check box to the stored flag named by key: ShowOption displays its value, and Turn
 * toggles the box and stores the result.
 */
#include "game/menus/settings/OptionSwitch.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/data/SettingController.h"

namespace rvx {

DESCRIBE(OptionSwitch)
{
    BASES(CheckBoxAnimation)
    FIELDS(key)
    CALLABLE(Turn)
}

void OptionSwitch::Turn()
{
    Toggle();
    if (const StoredFlag* option = StoredFlag::Find(key))
        *option = isEnable;
}

void OptionSwitch::ShowOption()
{
    const StoredFlag* option = StoredFlag::Find(key);
    if (!option && !key.empty())
        engine::LogError("{}: no option is stored under \"{}\"", GetObject().Path(), key);
    // Without a stored option, the box starts switched on.
    Init(!option || *option);
}

} // namespace rvx
