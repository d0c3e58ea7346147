/// Finds where a line may end: after blanks and hyphens, and between the characters of scripts that are written without
/// blanks.
#pragma once

namespace engine {

bool IsBlank(char32_t letter);
/// Returns true if a line may end after `last`, so that the next one begins with `next`.
bool MayBreak(char32_t last, char32_t next);

/// Returns true for letters that only Japanese uses.
bool IsKana(char32_t letter);
/// Returns true if a line break before `next` would split a Japanese word. Judges by the letters alone: words begin
/// with a kanji or katakana and end in hiragana, and particles belong to the word before them.
bool IsInJapaneseWord(char32_t before, char32_t last, char32_t next);

} // namespace engine
