/// Texts that players type, and numbers, times and names as they read them.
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
/// 3725 is 1:02:05. Parts that are zero are left out, also in the middle: 3600 is 1:00.
std::string FormatSeconds(int seconds);
/// 3725 is "1h 2m 5sec".
std::string FormatSecondsWithUnits(int seconds);
std::string UppercaseFirstLetter(std::string_view text);
bool IsValidEmail(std::string_view text);

} // namespace rvx::TextUtil
