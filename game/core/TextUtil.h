/// Converts texts that players type, and formats numbers, times and names for players.
#pragma once

#include <string>
#include <string_view>

namespace rvx::TextUtil {

/// Replaces Vietnamese letters by plain Latin ones, so that players can search without typing accents. All other
/// letters stay.
std::string RemoveDiacritics(std::string_view text);
/// Converts a number from the English format to that of the player's language: "1,234.5" becomes "1.234,5" in German.
std::string InLanguage(std::string number);
/// Returns "1,234,567" for 1234567, in the format of the player's language.
std::string FormatScore(double number);
/// Returns "1:02:05" for 3725. Parts that are zero are left out, even in the middle: 3600 becomes "1:00".
std::string FormatSeconds(int seconds);
/// Returns "1h 2m 5sec" for 3725.
std::string FormatSecondsWithUnits(int seconds);
std::string UppercaseFirstLetter(std::string_view text);
bool IsValidEmail(std::string_view text);

} // namespace rvx::TextUtil
