/// Calls a function for each active, enabled component of a class, without allocating a list. The order is undefined,
/// and the function must not create or destroy components.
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
