#include "engine/object/Component.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"

namespace engine {

DESCRIBE(Component)
{
    FIELDS(enabled)
    CALLABLE(SetEnabled)
}

uint32_t Component::TreeOrder() const
{
    if (!World::Get().treeNumbered)
        World::Get().Renumber();
    return order;
}

void Component::SetEnabled(bool value)
{
    if (value == enabled)
        return;
    enabled = value;
    if (!object || !object->IsActiveInTree() || !object->IsInScene())
        return;
    if (value)
        World::Get().EnableComponent(*this);
    else
        World::Get().DisableComponent(*this);
}

} // namespace engine
