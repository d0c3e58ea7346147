/// Functions for UTF-8 text of any script. Each invalid byte counts as U+FFFD.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Returns the character at `position` and moves `position` behind it.
char32_t NextCharacter(std::string_view text, size_t& position);
void AppendCharacter(std::string& out, char32_t character);

/// Returns true for blanks and line breaks, also for those outside ASCII (no-break and ideographic space).
bool IsWhiteSpace(char32_t character);
/// Returns true for letters and digits of any script.
bool IsLetterOrDigit(char32_t character);

/// Removes accents from letters: "Zoë Đỗ" becomes "Zoe Do". Other scripts are not converted to Latin letters.
std::string WithoutAccents(std::string_view text);
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

std::string Trim(std::string_view text);
/// Splits a text at each separator and keeps empty pieces: "a::b" at ":" gives three.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
/// Replaces each `from` by `to`, from left to right. Inserted texts are not searched again.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

/// Replaces the escapes \n \r \t \f \v \a \e \b \xHH \uHHHH, octal codes and \cX by their characters. A backslash
/// before any other character gives that character; an invalid escape stays as it is.
std::string Unescape(std::string_view text);

} // namespace engine
