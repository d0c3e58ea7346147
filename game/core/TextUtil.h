/// Texts that players type, and scores as they read them.
#pragma once

#include <string>
#include <string_view>

namespace rvx::TextUtil {

/// Vietnamese letters become plain Latin ones, so that a search needs no marks. All others stay.
std::string RemoveDiacritics(std::string_view text);
/// A number that is written in English, as the player's language does: "1,234.5" is "1.234,5" in German.
std::string InLanguage(std::string number);
/// 1234567 is 1,234,567.
std::string FormatScore(double number);
bool IsValidEmail(std::string_view text);

} // namespace rvx::TextUtil
