/// Where Debian's font packages put our faces.
#pragma once

namespace engine::FontFiles {

constexpr const char* Manrope = "/usr/share/fonts/truetype/manrope/Manrope-Bold.ttf";
constexpr const char* Quicksand = "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf";
constexpr const char* NotoCjk = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";

} // namespace engine::FontFiles
