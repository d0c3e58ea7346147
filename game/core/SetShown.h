/// Shows or hides an object that a scene may not have. Does nothing if the reference is null.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

inline void SetShown(const engine::Ref<engine::Object>& object, bool isShown)
{
    if (object)
        object->SetActive(isShown);
}

template<class T> void SetShown(const engine::Ref<T>& component, bool isShown)
{
    if (component)
        component->GetObject().SetActive(isShown);
}

} // namespace rvx
