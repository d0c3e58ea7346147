/// Names as menus show them.
#pragma once

#include "game/core/language/TextTranslator.h"

namespace rvx {

constexpr const char* UnknownName = "???";

/// Who has given no name is stored, and known to servers, as "Anonymous".
inline std::string ShownName(const std::string& name) { return name == "Anonymous" ? Translated("Anonymous") : name; }
/// Servers know songs that this device doesn't list.
std::string ShownSongName(const std::string& songId);

} // namespace rvx
