/// The paths of our font files, which are built together with the program.
#pragma once

#include "engine/base/BuildFolders.h"

namespace engine::FontFiles {

inline std::string Manrope() { return BuiltAlong("fonts") + "/Manrope-Bold.ttf"; }
inline std::string Quicksand() { return BuiltAlong("fonts") + "/Quicksand-Bold.ttf"; }
inline std::string NotoCjk() { return BuiltAlong("fonts") + "/NotoSansCJK-Bold.ttc"; }

} // namespace engine::FontFiles
