/*
 * Switches an object on or off by a number looked up under the description of its key, combined
 * with a list of further conditions. The base class does the lookup and the switching, while its
 * subclasses decide in IsShownAt which numbers show the object.
 */
#include "game/ui/enable/ObjectEnableController.h"

#include "engine/object/Describe.h"
#include "game/core/CommonUtils.h"
#include "game/data/RemoteConfig.h"
#include "game/ui/enable/ConfigField.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(BaseObjectEnableController) { FIELDS(name, DEFAULT, defaultVariableName, othersObjectEnableCondition) }
DESCRIBE(ObjectEnableController) { BASES(BaseObjectEnableController) }
DESCRIBE(GroupObjectEnableController)
{
    BASES(BaseObjectEnableController)
    FIELDS(objectEnableConfigValues, note)
}

void BaseObjectEnableController::OnStarted()
{
    // The result is stored in DEFAULT, so later checks use it too. Without a value for that name,
    // DEFAULT stays.
    if (!defaultVariableName.empty())
        DEFAULT = ConfigField::Int(defaultVariableName).value_or(DEFAULT);
    ApplyObjectEnable();
    // Subscribes even if the object has just been hidden, so that it can still appear.
    if (RemoteConfig::ins)
        RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { ApplyObjectEnable(); });
}

void BaseObjectEnableController::ApplyObjectEnable()
{
    const int value = RemoteConfig::GetRemoteInt(CommonUtils::GetEnumDescription(name), DEFAULT);
    GetObject().SetActive(IsShownAt(value) && AllEnabled(othersObjectEnableCondition));
}

bool GroupObjectEnableController::IsShownAt(int switchValue) const
{
    // An empty list never shows the object.
    return std::ranges::count(objectEnableConfigValues, switchValue) > 0;
}

} // namespace rvx
