/*
 * Sets a list of objects active or inactive by one common list of conditions, when it is enabled
 * or when UpdateObjectEnable is called.
 */
#include "game/ui/enable/ObjectEnableManager.h"

#include "engine/object/Describe.h"
#include "game/core/DelayedAction.h"

namespace rvx {

using namespace engine;

DESCRIBE(ObjectEnableManager)
{
    FIELDS(objectEnables, listObject, delay)
    CALLABLE(UpdateObjectEnable)
}

void ObjectEnableManager::OnEnabled()
{
    if (listObject.empty())
        listObject.push_back(&GetObject());
    UpdateObjectEnable();
}

void ObjectEnableManager::UpdateObjectEnable()
{
    // The conditions are evaluated after the delay, so changes made in the meantime count.
    if (delay > 0)
        Start(this, DelayedAction::Run(delay, [this] { ApplyObjectEnable(); }));
    else
        ApplyObjectEnable();
}

void ObjectEnableManager::ApplyObjectEnable()
{
    for (const Ref<Object>& object : listObject)
        if (object)
            object->SetActive(AllEnabled(objectEnables));
}

} // namespace rvx
