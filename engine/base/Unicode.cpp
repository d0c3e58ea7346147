/*
 * Decodes UTF-8 into characters, changes, compares or classifies them with the tables of utf8proc,
 * and encodes them again. NextCharacter reads at a byte position and moves it on, and
 * AppendCharacter writes; the functions that work by character are loops around these two. What
 * can't be decoded or encoded becomes U+FFFD instead of an error. Split and Replace compare bytes
 * and decode nothing. Unescape copies plain text byte by byte and decodes only escapes.
 */
#include "engine/base/Unicode.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <utf8proc.h>
#include <utility>

namespace engine {

namespace {

constexpr char32_t Damaged = 0xFFFD;

std::string MapCharacters(std::string_view text, utf8proc_int32_t (*map)(utf8proc_int32_t))
{
    std::string out;
    // Only an estimate, because a mapped character may need more or fewer bytes than the original.
    out.reserve(text.size());
    for (size_t i = 0; i < text.size();)
        AppendCharacter(out, char32_t(map(utf8proc_int32_t(NextCharacter(text, i)))));
    return out;
}

/// Returns the plain form of letters that have no decomposition in Unicode, or "" for all others.
std::string_view PlainFormOf(char32_t letter)
{
    constexpr std::pair<char32_t, std::string_view> plain[] = {
        {U'ß', "ss"}, {U'ẞ', "SS"}, {U'æ', "ae"}, {U'Æ', "AE"}, {U'œ', "oe"}, {U'Œ', "OE"},
        {U'ø', "o"},  {U'Ø', "O"},  {U'đ', "d"},  {U'Đ', "D"},  {U'ð', "d"},  {U'Ð', "D"},
        {U'þ', "th"}, {U'Þ', "Th"}, {U'ł', "l"},  {U'Ł', "L"},  {U'ı', "i"}};
    const auto* found = std::ranges::find(plain, letter, [](const auto& entry) { return entry.first; });
    return found == std::end(plain) ? std::string_view() : found->second;
}

/// Reads a number of `least` to `most` digits and moves the position behind it. Returns false if there are fewer.
bool ReadCode(std::string_view text, size_t& position, size_t least, size_t most, int base, unsigned& code)
{
    // The limit leaves further digits in the text: with `most` = 2, "414" gives 0x41 and the last
    // 4 stays.
    size_t end = std::min(text.size(), position + most);
    auto [stop, error] = std::from_chars(text.data() + position, text.data() + end, code, base);
    size_t length = size_t(stop - text.data()) - position;
    if (error != std::errc() || length < least)
        return false;
    position += length;
    return true;
}

/// Joins the two halves (surrogates) of a character like `\uD83D\uDE00`. `code` is the first half; if no second half
/// follows, returns it unchanged.
char32_t JoinHalves(std::string_view text, size_t& position, unsigned code)
{
    // Two digits of `\x` never reach 0xD800, so they come back unchanged.
    if (code < 0xD800 || code > 0xDBFF || text.substr(position, 2) != "\\u")
        return code;
    size_t next = position + 2;
    unsigned low = 0;
    // The position hasn't moved yet, so an escape that is no second half is read again on its own.
    // The lone first half then becomes U+FFFD in AppendCharacter.
    if (!ReadCode(text, next, 4, 4, 16, low) || low < 0xDC00 || low > 0xDFFF)
        return code;
    position = next;
    // Each half carries 10 bits. For D83D and DE00: 0x10000 + 0xF400 + 0x200 = 0x1F600.
    return 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
}

/// Appends the character of an escape, whose letter stands at `position`. Returns false if the escape is invalid.
bool AppendEscape(std::string& out, std::string_view text, size_t& position)
{
    // Both strings must keep the same order, because the index of a letter picks its value.
    constexpr std::string_view letters = "nrtfvaeb", values = "\n\r\t\f\v\a\x1b\b";
    if (position >= text.size())
        return false;
    char c = text[position];
    size_t next = position + 1;
    unsigned code = 0;
    if (size_t found = letters.find(c); found != std::string_view::npos) {
        out += values[found];
    } else if (c == 'x' || c == 'u') {
        size_t digits = c == 'x' ? 2 : 4;
        if (!ReadCode(text, next, digits, digits, 16, code))
            return false;
        // The code is a character, not a raw byte: `\xE9` appends the two bytes of é.
        AppendCharacter(out, JoinHalves(text, next, code));
    } else if (c >= '0' && c <= '7') {
        // The digits begin at the letter itself. One is certain to be there, so the result needs
        // no check: `\101` gives 65, an A.
        next = position;
        ReadCode(text, next, 1, 3, 8, code);
        AppendCharacter(out, code & 0xFF);
    } else if (c == 'c') {
        // Clearing this bit turns a small letter into its capital, so `\cj` and `\cJ` both give
        // 10, a line break.
        char letter = next < text.size() ? char(text[next++] & ~0x20) : '\0';
        if (letter < 'A' || letter > 'Z')
            return false;
        out += char(letter - 'A' + 1);
    } else {
        // Other characters stand for themselves, such as a second backslash. Decoding takes all
        // bytes of the character, not just the first.
        next = position;
        AppendCharacter(out, NextCharacter(text, next));
    }
    position = next;
    return true;
}

} // namespace

// The position must be below the size. It moves by at least one byte even if the text is damaged,
// which the loops of the callers need to end.
char32_t NextCharacter(std::string_view text, size_t& position)
{
    auto first = static_cast<unsigned char>(text[position]);
    if (first < 0x80) {
        position++;
        return first;
    }
    utf8proc_int32_t character = 0;
    auto begin = reinterpret_cast<const utf8proc_uint8_t*>(text.data()) + position;
    auto length = utf8proc_iterate(begin, utf8proc_ssize_t(text.size() - position), &character);
    position += length > 0 ? size_t(length) : 1;
    return length > 0 ? char32_t(character) : Damaged;
}

void AppendCharacter(std::string& out, char32_t character)
{
    if (character < 0x80) {
        out += char(character);
        return;
    }
    // Rejects single surrogates and numbers above 0x10FFFF. Valid characters need at most the four
    // bytes below.
    if (!utf8proc_codepoint_valid(utf8proc_int32_t(character)))
        character = Damaged;
    utf8proc_uint8_t bytes[4];
    auto length = utf8proc_encode_char(utf8proc_int32_t(character), bytes);
    out.append(reinterpret_cast<const char*>(bytes), size_t(length));
}

bool IsWhiteSpace(char32_t character)
{
    if (character < 0x80)
        return character == ' ' || (character >= '\t' && character <= '\r');
    auto category = utf8proc_category(utf8proc_int32_t(character));
    // U+0085 (next line) is a control character by category, so it needs its own check. The
    // no-break space is in ZS and counts as white space.
    return character == 0x85 || category == UTF8PROC_CATEGORY_ZS || category == UTF8PROC_CATEGORY_ZL ||
           category == UTF8PROC_CATEGORY_ZP;
}

bool IsLetterOrDigit(char32_t character)
{
    const auto category = utf8proc_category(utf8proc_int32_t(character));
    // Relies on the letter categories being consecutive in the enum, from LU to LO. Combining
    // marks are not letters here.
    return (category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_LO) || category == UTF8PROC_CATEGORY_ND;
}

std::string WithoutAccents(std::string_view text)
{
    std::string out;
    for (size_t i = 0; i < text.size();) {
        const char32_t letter = NextCharacter(text, i);
        utf8proc_int32_t parts[32]; // the longest decomposition has 18
        int kind = 0;
        // Splits é into e and its accent and drops the accent; COMPAT also splits ligatures such
        // as ﬁ. A combining accent that stands alone gives a count of 0 and disappears.
        const auto count = utf8proc_decompose_char(
            utf8proc_int32_t(letter), parts, std::size(parts),
            utf8proc_option_t(UTF8PROC_DECOMPOSE | UTF8PROC_COMPAT | UTF8PROC_STRIPMARK), &kind);
        if (const std::string_view plain = PlainFormOf(letter); !plain.empty())
            out += plain;
        else
            for (utf8proc_ssize_t part = 0; part < count; ++part)
                AppendCharacter(out, char32_t(parts[part]));
    }
    return out;
}

std::string ToUpper(std::string_view text) { return MapCharacters(text, utf8proc_toupper); }
std::string ToLower(std::string_view text) { return MapCharacters(text, utf8proc_tolower); }

bool EqualsIgnoreCase(std::string_view a, std::string_view b)
{
    // The sizes can't be compared first, because equal texts may differ in bytes: the Kelvin sign
    // has three, its small letter k one.
    size_t i = 0, j = 0;
    while (i < a.size() && j < b.size()) {
        auto left = utf8proc_int32_t(NextCharacter(a, i)), right = utf8proc_int32_t(NextCharacter(b, j));
        if (left != right && utf8proc_tolower(left) != utf8proc_tolower(right))
            return false;
    }
    // Both must have ended, otherwise "ab" would equal "abc".
    return i == a.size() && j == b.size();
}

std::string Trim(std::string_view text)
{
    // With these start values, a text of white space only gives an empty piece. For " a b ",
    // `begin` becomes 1 and `end` 4, so three bytes remain.
    size_t begin = text.size(), end = 0;
    for (size_t i = 0; i < text.size();) {
        size_t start = i;
        if (IsWhiteSpace(NextCharacter(text, i)))
            continue;
        begin = std::min(begin, start);
        end = i;
    }
    return std::string(text.substr(begin, end > begin ? end - begin : 0));
}

std::vector<std::string> Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    // An empty separator would be found at 0 again and again, so the text stays in one piece.
    size_t found = separator.empty() ? std::string_view::npos : text.find(separator);
    while (found != std::string_view::npos) {
        pieces.emplace_back(text.substr(0, found));
        text.remove_prefix(found + separator.size());
        found = text.find(separator);
    }
    // The rest is added even if it is empty, so there is at least one piece, and "a," gives "a"
    // and "".
    pieces.emplace_back(text);
    return pieces;
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to)
{
    std::string out;
    size_t found = from.empty() ? std::string_view::npos : text.find(from);
    while (found != std::string_view::npos) {
        out.append(text.substr(0, found)).append(to);
        // Goes on behind the match and never searches the inserted text, so replacing "a" by "aa"
        // ends.
        text.remove_prefix(found + from.size());
        found = text.find(from);
    }
    return out.append(text);
}

std::string Unescape(std::string_view text)
{
    std::string out;
    for (size_t i = 0; i < text.size();) {
        char c = text[i++];
        // A failed escape has appended nothing and left `i` behind the backslash. So the backslash
        // is kept and the rest follows as plain text: `\xZZ` stays as it is.
        if (c != '\\' || !AppendEscape(out, text, i))
            out += c;
    }
    return out;
}

} // namespace engine
