/// Shows or hides what a scene may have left out: nothing happens without it.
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
