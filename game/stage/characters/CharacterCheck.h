/// For those who make characters: the log tells what one lacks that every singer needs.
#pragma once

#include "engine/object/Object.h"

namespace rvx {

void CheckCharacter(const engine::Object& character);

} // namespace rvx
