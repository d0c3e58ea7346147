/// Where a line may end: after blanks and hyphens, and between the characters of scripts that write without blanks.
#pragma once

namespace engine {

bool IsBlank(char32_t letter);
/// Whether a new line may begin with `next` after `last`.
bool MayBreak(char32_t last, char32_t next);

/// The letters that only Japanese has.
bool IsKana(char32_t letter);
/// Whether a break before `next` would tear a Japanese word. It goes by the letters alone: words begin with a kanji or
/// katakana and end in hiragana, and particles belong to the word before them.
bool IsInJapaneseWord(char32_t before, char32_t last, char32_t next);

} // namespace engine
