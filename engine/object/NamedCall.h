/// Calls that only a name leads to: of animation events, and of code that doesn't know who listens.
#pragma once

#include "engine/object/Object.h"
#include "engine/object/Type.h"

#include <string_view>

namespace engine {

/// Calls the method on all components of the object that have it for this kind of argument. False, and a line in the
/// log, when none has. `onlyOpen` is for names from downloaded content.
bool CallByName(Object& object, std::string_view method, const Argument& argument = {}, bool onlyOpen = false);

} // namespace engine
