/// Searches for what players read on the screen.
#pragma once

#include <string_view>

namespace rvx {

/// Returns true if the text or its translation contains `wanted`, which must be in lower case. In the translation,
/// `wanted` is also found without its accents.
bool IsFoundBy(std::string_view wanted, std::string_view text);

} // namespace rvx
