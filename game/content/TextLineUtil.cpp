/*
 * Helpers without state that change or read short texts. They work on bytes, except that the first
 * letter is treated as a whole UTF-8 character, and they answer unsuitable input with a fallback
 * value instead of an exception.
 */
#include "game/content/TextLineUtil.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <algorithm>
#include <fmt/ranges.h>

namespace rvx {

using namespace engine;

std::string TextLineUtil::UppercaseFirstLetter(std::string_view text)
{
    size_t length = std::min<size_t>(text.size(), 1);
    // Bytes of the form 10xxxxxx continue a letter. In "élan" the first letter takes two bytes, so
    // length becomes 2 and ToUpper gets the complete letter. An empty text keeps length 0.
    while (length < text.size() && (text[length] & 0xC0) == 0x80)
        ++length; // the rest of one letter in UTF-8
    return ToUpper(text.substr(0, length)) + std::string(text.substr(length));
}

int TextLineUtil::ParseTrailingNumber(std::string_view text)
{
    constexpr std::string_view Digits = "0123456789";
    const size_t before = text.find_last_not_of(Digits);
    // "Song12" has its last other character at 3, so the number starts at 4 and is 12. "123" has
    // none, so the start is 1 and the result is 23. For "7" or "" nothing is left, which gives -1.
    const size_t start = before == text.npos ? 1 : before + 1;
    return start < text.size() ? ParseInt(text.substr(start)).value_or(-1) : -1;
}

std::string TextLineUtil::ReplaceLine(std::string_view text, std::string_view match, std::string_view replacement)
{
    std::vector<std::string> lines = Split(text, "\n");
    // The whole line is exchanged, not just the matching part, and later matches stay. Without a
    // match the lines are joined again unchanged.
    auto found = std::ranges::find_if(lines, [&](const std::string& line) { return line.find(match) != line.npos; });
    if (found == lines.end()) {
        LogInfo("Could not find {}", match);
    } else {
        *found = replacement;
        LogInfo("Replaced {} with {} at index {}", match, replacement, found - lines.begin());
    }
    return fmt::format("{}", fmt::join(lines, "\n"));
}

Color TextLineUtil::ParseHexColor(std::string_view text)
{
    constexpr std::string_view Digits = "0123456789abcdefABCDEF";
    if (text.size() != 6 || text.find_first_not_of(Digits) != text.npos)
        return {};
    // The check above guarantees six hexadecimal digits, so stoul can't throw. For "FF8000" the
    // shifts give 255, 128 and 0, which become about 1, 0.5 and 0.
    const unsigned long value = std::stoul(std::string(text), nullptr, 16);
    return {float(value >> 16) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255, 1};
}

static std::string TrimEnd(std::string_view text, std::string_view unwanted)
{
    // Stopping at one character keeps a name from becoming empty: without zeros, "120" becomes
    // "12", but "000" becomes "0".
    while (text.size() >= 2 && unwanted.find(text.back()) != unwanted.npos)
        text.remove_suffix(1);
    return std::string(text);
}

std::string TextLineUtil::TrimTrailingDigitsAndSpaces(std::string_view text) { return TrimEnd(text, "0123456789 "); }
std::string TextLineUtil::TrimTrailingZerosAndSpaces(std::string_view text) { return TrimEnd(text, "0 "); }
std::string TextLineUtil::TrimTrailingDigits(std::string_view text) { return TrimEnd(text, "0123456789"); }

} // namespace rvx
