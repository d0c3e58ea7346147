/// Computes how long a text takes that appears letter by letter, and how much of it is visible meanwhile.
///
///     layout.SetRevealed(RevealedCharacters(layout.Characters(), progress)); // progress goes to 1 in RevealTime(text)
#pragma once

#include <string_view>

namespace engine {

/// Returns the time in seconds. The letters of colour tags are counted too, and characters above U+FFFF count twice.
float RevealTime(std::string_view text);

/// Returns the number of visible characters for a progress of 0 to 1. Limits the progress to this range, because easing
/// curves may exceed it.
int RevealedCharacters(int characters, float progress);

} // namespace engine
