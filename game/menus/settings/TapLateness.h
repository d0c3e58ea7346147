/// Calculates how late a player taps along with a song.
#pragma once

#include <vector>

namespace rvx {

/// Returns the average lateness in seconds, from about -1 to 1. `notes` must be sorted. The delay can be longer than
/// the time between two notes, so the nearest note isn't always the one that was meant. Therefore looks for the delay
/// with which the rhythm of all taps fits the notes. Missed notes and stray taps don't count.
float TapLateness(const std::vector<float>& taps, const std::vector<float>& notes);

} // namespace rvx
