/// Converts stored names to the ones that menus show.
#pragma once

#include "game/core/language/TextTranslator.h"

namespace rvx {

constexpr const char* UnknownName = "???";

/// Translates "Anonymous", the stored name of players who haven't entered one. Servers receive it untranslated.
inline std::string ShownName(const std::string& name) { return name == "Anonymous" ? Translated("Anonymous") : name; }
/// Returns "???" if this device doesn't have the song. The server may know more songs.
std::string ShownSongName(const std::string& songId);

} // namespace rvx
