/// The names of players as menus show them.
#pragma once

#include "game/core/language/TextTranslator.h"

namespace rvx {

/// Who has given no name is stored, and known to servers, as "Anonymous".
inline std::string ShownName(const std::string& name) { return name == "Anonymous" ? Translated("Anonymous") : name; }

} // namespace rvx
