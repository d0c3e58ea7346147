/// Copies of templates in which some components are of a class derived from their own. All that referred to them refers
/// to these.
#pragma once

#include "engine/object/Object.h"

#include <string>
#include <unordered_map>

namespace engine {

using DerivedClasses = std::unordered_map<const Component*, ClassInfo*>;

/// As World::CopyDetached.
Ref<Object> CopyDerived(Ref<Object> source, std::string name, Ref<Object> parent, const DerivedClasses& classes);

} // namespace engine
