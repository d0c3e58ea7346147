/// Reads values of GameConfig by the names that scenes use.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace rvx::ConfigField {

/// Returns nothing if there is no value of this name. If the value isn't a whole number, logs an error and returns
/// nothing.
std::optional<int> Int(std::string_view name);
/// Reads a text. If there is no value of this name, leaves `text` unchanged. If the value isn't a text, logs an error
/// and returns false.
bool ReadText(std::string_view name, std::string& text);

} // namespace rvx::ConfigField
