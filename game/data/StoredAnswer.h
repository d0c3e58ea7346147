/// What a server sent, kept in the stored settings for the next visit.
#pragma once

#include <string_view>

namespace rvx {

/// All settings are written at each save, so an answer longer than any screen shows isn't kept, nor the one before it.
void StoreAnswer(std::string_view key, std::string_view json);

} // namespace rvx
