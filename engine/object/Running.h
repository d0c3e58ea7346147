/// Walks over the living, active components of a class without making a list. Not in the order of the tree, and nothing
/// may be created or destroyed meanwhile.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Type.h"

namespace engine {

template<class T, class F> void ForEachRunning(F use)
{
    for (Managed* managed : ClassOf<T>().instances) {
        auto* component = static_cast<T*>(static_cast<Component*>(managed));
        if (component->IsAlive() && component->IsRunning())
            use(*component);
    }
}

} // namespace engine
