#include "engine/text/LineBreaks.h"

#include <cctype>
#include <string_view>

namespace engine {

namespace {

/// Returns true for Chinese and Japanese characters. Korean has blanks between its words, and lines break there.
bool WritesWithoutBlanks(char32_t c)
{
    return (c >= 0x2E80 && c <= 0x312F) || (c >= 0x31A0 && c <= 0xA4CF) || (c >= 0xF900 && c <= 0xFAFF) ||
           (c >= 0xFF00 && c <= 0xFF9F) || (c >= 0x20000 && c <= 0x3FFFF);
}

/// Returns true for katakana. They are used for foreign words and names, which are hard to read if a line break splits
/// them.
bool IsKatakana(char32_t c) { return (c >= 0x30A1 && c <= 0x30FA) || c == U'ー'; }

bool IsHiragana(char32_t c) { return c >= 0x3041 && c <= 0x309F; }
bool IsKanji(char32_t c) { return (c >= 0x3400 && c <= 0x9FFF) || c == U'々'; }
bool IsAnyOf(std::u32string_view letters, char32_t c) { return letters.find(c) != letters.npos; }

constexpr std::u32string_view neverFirst = U"!%),.:;?]}…‥、。，．・：；？！）］｝」』】〕〉》’”ー～々ゝゞ％"
                                           U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
constexpr std::u32string_view neverLast = U"([{（［｛「『【〔〈《‘“";

} // namespace

bool IsBlank(char32_t letter)
{
    return letter == ' ' || letter == '\t' || letter == 0x3000 || (letter >= 0x2000 && letter <= 0x2006) ||
           (letter >= 0x2008 && letter <= 0x200A);
}

bool MayBreak(char32_t last, char32_t next)
{
    if (IsBlank(next))
        return false; // blanks stay at the end of their line
    if (IsBlank(last))
        return !IsAnyOf(U":;!?", next); // French puts a blank before these
    if (last < 0x80 && next < 0x80)
        return last == '-' && next != '-' && !(next >= '0' && next <= '9');
    if (!WritesWithoutBlanks(last) && !WritesWithoutBlanks(next))
        return false;
    if (IsKatakana(last) && IsKatakana(next))
        return false;
    return !IsAnyOf(neverFirst, next) && !IsAnyOf(neverLast, last);
}

bool IsKana(char32_t letter) { return IsHiragana(letter) || IsKatakana(letter); }

bool IsInJapaneseWord(char32_t before, char32_t last, char32_t next)
{
    if (IsKanji(next)) // as in 挑戦, and in verbs with two parts like 読み込む
        return IsKanji(last) || (IsKanji(before) && IsAnyOf(U"みきぎりちびけ", last));
    if (!IsHiragana(next) || last == U'を')
        return false;
    // After a noun, these letters are particles, unless a verb ending follows: 曲が・ある, but 上がる.
    const bool isParticle = (IsKanji(before) || IsKatakana(before)) && IsAnyOf(U"がはにでとものへ", last) &&
                            !IsAnyOf(U"らりるれろうさしすせそき", next);
    const bool isLetter = IsKana(last) || IsKanji(last) || (last < 0x80 && std::isalnum(int(last)));
    return isLetter && !isParticle;
}

} // namespace engine
