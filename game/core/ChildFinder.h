/// Layers of whole trees, and components that are there when they are needed.
#pragma once

#include "engine/object/Object.h"

#include <string_view>
#include <vector>

namespace rvx::ChildFinder {

using Objects = std::vector<engine::Ref<engine::Object>>;

/// Nothing happens to a target that is tagged "LayerSkip" or excluded. Below it, single objects are left out, never
/// what hangs on them; their tags count only when there is a list.
void SetLayerRecursively(engine::Ref<engine::Object> target, std::string_view layerName,
                         const Objects* excluded = nullptr);

/// None without a target.
template<class T> engine::Ref<T> GetOrAddComponent(engine::Ref<engine::Object> target)
{
    return target ? target->GetOrAdd<T>() : engine::Ref<T>();
}

} // namespace rvx::ChildFinder
