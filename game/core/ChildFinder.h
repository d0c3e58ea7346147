/// Helpers for the layers of object trees and for components.
#pragma once

#include "engine/object/Object.h"

#include <string_view>
#include <vector>

namespace rvx::ChildFinder {

using Objects = std::vector<engine::Ref<engine::Object>>;

/// Sets the layer of an object and of everything below it. Does nothing if the object is excluded or has the tag
/// "LayerSkip". An excluded object below it keeps its layer, but the objects below that one don't. There, the tag only
/// counts if `excluded` is given.
void SetLayerRecursively(engine::Ref<engine::Object> target, std::string_view layerName,
                         const Objects* excluded = nullptr);

/// Returns null if there is no target.
template<class T> engine::Ref<T> GetOrAddComponent(engine::Ref<engine::Object> target)
{
    return target ? target->GetOrAdd<T>() : engine::Ref<T>();
}

} // namespace rvx::ChildFinder
