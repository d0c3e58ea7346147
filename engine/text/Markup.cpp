#include "engine/text/Markup.h"

#include "engine/base/Unicode.h"

#include <algorithm>
#include <utf8proc.h>

namespace engine {

namespace {

bool IsInvisible(char32_t c)
{
    if (c < 0xAD)
        return (c < 0x20 && c != '\n' && c != '\t') || (c >= 0x7F && c < 0xA0);
    return c == 0xAD || (c >= 0x200B && c <= 0x200F) || (c >= 0x202A && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) ||
           (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF || c >= 0xE0000;
}

/// Removes a colour tag from the start of `text` and applies it. If there is none, returns false and changes nothing.
bool TakeTag(std::string_view& text, std::vector<MarkupColor>& colors, uint16_t& current)
{
    constexpr std::string_view opening = "<color=", closing = "</color>";
    if (text.starts_with(closing)) {
        current = current ? colors[current - 1].outer : uint16_t(0);
        text.remove_prefix(closing.size());
        return true;
    }
    constexpr size_t longest = 80; // longer than any colour; limits the search in texts with many open tags
    size_t end = text.starts_with(opening) ? text.substr(0, longest).find('>') : text.npos;
    if (end == text.npos)
        return false;
    std::string_view value = text.substr(opening.size(), end - opening.size());
    text.remove_prefix(end + 1);
    if (colors.size() == UINT16_MAX)
        return true;
    colors.push_back({ParseColor(value), current});
    current = uint16_t(colors.size());
    return true;
}

/// Returns true for accents, and for the vowels and final consonants of Korean syllables that are written in parts.
bool JoinsTheOneBefore(char32_t c)
{
    return c >= 0x300 && ((c >= 0x1160 && c <= 0x11FF) || utf8proc_get_property(utf8proc_int32_t(c))->combining_class);
}

/// Sorts the marks of a letter by their class, because they can only be combined in this order. Letters have class 0
/// and stay where they are.
void SortMarks(utf8proc_int32_t* codes, utf8proc_ssize_t count)
{
    auto order = [&](utf8proc_ssize_t i) { return utf8proc_get_property(codes[i])->combining_class; };
    for (utf8proc_ssize_t i = 1; i < count; i++)
        for (utf8proc_ssize_t j = i; j > 0 && order(j) && order(j - 1) > order(j); j--)
            std::swap(codes[j - 1], codes[j]);
}

/// Combines a letter with its marks in place. Returns how many codes are left.
size_t ComposeCluster(MarkedLetter* first, size_t count)
{
    utf8proc_int32_t codes[32];
    utf8proc_ssize_t length = 0;
    int boundary = 0;
    for (size_t i = 0; i < count; i++) {
        auto added = utf8proc_decompose_char(utf8proc_int32_t(first[i].code), codes + length, 32 - length,
                                             UTF8PROC_DECOMPOSE, &boundary);
        if (added < 0 || length + added > 32)
            return count; // too many marks: leave them as they are
        length += added;
    }
    SortMarks(codes, length);
    length = utf8proc_normalize_utf32(codes, length, utf8proc_option_t(UTF8PROC_STABLE | UTF8PROC_COMPOSE));
    if (length < 0 || size_t(length) > count)
        return count;
    for (utf8proc_ssize_t i = 0; i < length; i++)
        first[i].code = char32_t(codes[i]);
    return size_t(length);
}

void Compose(std::vector<MarkedLetter>& letters)
{
    size_t kept = 0;
    for (size_t first = 0, end; first < letters.size(); first = end) {
        end = first + 1;
        while (end < letters.size() && JoinsTheOneBefore(letters[end].code))
            end++;
        size_t count = end - first == 1 ? 1 : ComposeCluster(&letters[first], end - first);
        std::copy_n(letters.begin() + ptrdiff_t(first), count, letters.begin() + ptrdiff_t(kept));
        kept += count;
    }
    letters.resize(kept);
}

} // namespace

void ReadMarkup(std::string_view text, std::vector<MarkedLetter>& letters, std::vector<MarkupColor>& colors)
{
    letters.clear();
    colors.clear();
    uint16_t color = 0;
    bool hasParts = false;
    while (!text.empty()) {
        if (text[0] == '<' && TakeTag(text, colors, color))
            continue;
        size_t length = 0;
        char32_t code = NextCharacter(text, length);
        text.remove_prefix(length);
        if (IsInvisible(code))
            continue;
        hasParts = hasParts || JoinsTheOneBefore(code);
        letters.push_back({code, color});
    }
    if (hasParts)
        Compose(letters);
}

} // namespace engine
