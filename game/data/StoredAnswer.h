/// Stores an answer of a server in the settings, for the next visit.
#pragma once

#include <string_view>

namespace rvx {

/// Stores the answer. An answer of more than 1 MiB isn't stored, and the previous answer is deleted, because each save
/// writes all settings.
void StoreAnswer(std::string_view key, std::string_view json);

} // namespace rvx
