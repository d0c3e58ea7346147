/// Helps authors of characters: logs which of the parts that every singer needs are missing.
#pragma once

#include "engine/object/Object.h"

namespace rvx {

void CheckCharacter(const engine::Object& character);

} // namespace rvx
