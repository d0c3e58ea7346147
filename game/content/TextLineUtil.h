/// Single lines and words: names made of ids, numbers at their ends, colours.
#pragma once

#include "engine/base/Math.h"

#include <string>
#include <string_view>

namespace rvx::TextLineUtil {

std::string UppercaseFirstLetter(std::string_view text);
/// The digits at the end, of which the text's first character is never one; -1 without any.
int ParseTrailingNumber(std::string_view text);
/// In place of the first line that contains `match`.
std::string ReplaceLine(std::string_view text, std::string_view match, std::string_view replacement);
/// Of six hexadecimal digits; white for everything else.
engine::Color ParseHexColor(std::string_view text);

// One character always stays
std::string TrimTrailingDigitsAndSpaces(std::string_view text);
std::string TrimTrailingZerosAndSpaces(std::string_view text);
std::string TrimTrailingDigits(std::string_view text);

} // namespace rvx::TextLineUtil
