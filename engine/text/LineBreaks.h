/// Where a line may end: after blanks and hyphens, and between the characters of scripts that write without blanks.
#pragma once

namespace engine {

bool IsBlank(char32_t letter);
/// Whether a new line may begin with `next` after `last`.
bool MayBreak(char32_t last, char32_t next);

} // namespace engine
