/// How late somebody taps along with a song.
#pragma once

#include <vector>

namespace rvx {

/// The mean, in seconds, from -1 to 1. `notes` are in order. Sound may be later than notes lie apart, so the nearest
/// note isn't always the one that was meant: only the rhythm of all taps tells. Missed notes and stray taps don't
/// count.
float TapLateness(const std::vector<float>& taps, const std::vector<float>& notes);

} // namespace rvx
