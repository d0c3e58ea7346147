/*
 * Numbers components in tree order when an order is asked for, and passes changes of the enabled
 * flag on to the World.
 */
#include "engine/object/Component.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"

namespace engine {

DESCRIBE(Component)
{
    FIELDS(enabled)
    CALLABLE(SetEnabled)
}

const Object* ObjectOf(const Managed* target)
{
    if (auto* component = dynamic_cast<const Component*>(target))
        return &component->GetObject();
    return dynamic_cast<const Object*>(target);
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
    // Stored even if the object is inactive or outside a scene. Just the call to the World is left
    // out then.
    enabled = value;
    if (!object || !object->IsActiveInTree() || !object->IsInScene())
        return;
    if (value)
        World::Get().EnableComponent(*this);
    else
        World::Get().DisableComponent(*this);
}

} // namespace engine
