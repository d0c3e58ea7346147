/// Operations on UTF-8 text that know every script. Damaged bytes count as one U+FFFD each.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The character at `position`, which moves behind it.
char32_t NextCharacter(std::string_view text, size_t& position);
void AppendCharacter(std::string& out, char32_t character);

/// Blanks and line breaks, also those outside ASCII (no-break and ideographic space).
bool IsWhiteSpace(char32_t character);
/// Of any script.
bool IsLetterOrDigit(char32_t character);

/// Letters without their accents: "Zoë Đỗ" becomes "Zoe Do". Those of other scripts stay.
std::string WithoutAccents(std::string_view text);
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

std::string Trim(std::string_view text);
/// Empty pieces are kept: "a::b" at ":" gives three.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
/// From left to right; what was put in is not searched again.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

/// Resolves \n \r \t \f \v \a \e \b \xHH \uHHHH, octal codes and \cX. A backslash before anything else gives that
/// character; a broken escape stays as it is.
std::string Unescape(std::string_view text);

} // namespace engine
