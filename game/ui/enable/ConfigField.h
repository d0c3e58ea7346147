/// Values of the game's configuration by their names in scenes.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace rvx::ConfigField {

/// Nothing when there is none of this name, or when it is no whole number; that is an error in the log.
std::optional<int> Int(std::string_view name);
/// Leaves the text as it is when there is none of this name. False when it is no text; that is an error in the log.
bool ReadText(std::string_view name, std::string& text);

} // namespace rvx::ConfigField
