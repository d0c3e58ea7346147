/// Texts that players type, and scores as they read them.
#pragma once

#include <string>
#include <string_view>

namespace rvx::TextUtil {

/// Vietnamese letters become plain Latin ones, so that a search needs no marks. All others stay.
std::string RemoveDiacritics(std::string_view text);
/// 1234567 is 1,234,567.
std::string FormatScore(double number);
bool IsValidEmail(std::string_view text);

} // namespace rvx::TextUtil
