/// Who looks for something types what is read on the screen.
#pragma once

#include <string_view>

namespace rvx {

/// Whether a text contains the wanted one, as it is written or as players read it. `wanted` is in small letters, with
/// or without its accents.
bool IsFoundBy(std::string_view wanted, std::string_view text);

} // namespace rvx
