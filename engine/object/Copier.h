/// Copies templates and replaces some of their components by components of a derived class. References to the old
/// components point to the new ones in the copy.
#pragma once

#include "engine/object/Object.h"

#include <string>
#include <unordered_map>

namespace engine {

using DerivedClasses = std::unordered_map<const Component*, ClassInfo*>;

/// Works like World::CopyDetached. `classes` has the new class for each component to replace.
Ref<Object> CopyDerived(Ref<Object> source, std::string name, Ref<Object> parent, const DerivedClasses& classes);

} // namespace engine
