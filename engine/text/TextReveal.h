/// How a text is typed out letter by letter: how long it takes, and how much of it shows meanwhile.
///
///     layout.SetRevealed(RevealedCharacters(layout.Characters(), progress)); // progress runs to 1 in RevealTime(text)
#pragma once

#include <string_view>

namespace engine {

/// Seconds. Colour tags count as if they were typed, and so do both halves of characters beyond the first 65,536.
float RevealTime(std::string_view text);

/// For a progress of 0..1; easing curves may overshoot.
int RevealedCharacters(int characters, float progress);

} // namespace engine
