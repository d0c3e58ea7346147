/// Calls methods by name, for animation events and for code that doesn't know the class of the receiver.
#pragma once

#include "engine/object/Object.h"
#include "engine/object/Type.h"

#include <string_view>

namespace engine {

/// Calls the method on all components of the object that have it for this kind of argument. If none has it, logs a
/// warning and returns false. `onlyOpen` is for names from downloaded content: it allows only methods that are
/// described with OPEN.
bool CallByName(Object& object, std::string_view method, const Argument& argument = {}, bool onlyOpen = false);

} // namespace engine
