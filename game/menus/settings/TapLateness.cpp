#include "game/menus/settings/TapLateness.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace rvx {

namespace {

constexpr int Most = 1000, Step = 10; // milliseconds: the greatest delay, and the steps in which it is searched
constexpr float Stray = 0.1f;         ///< seconds; a tap that is further from each note was meant for none

/// Returns the distance from the nearest note in seconds. It is negative if the tap was early.
float DistanceOf(float tap, const std::vector<float>& notes)
{
    const auto next = std::ranges::lower_bound(notes, tap);
    if (next == notes.end() || (next != notes.begin() && tap - next[-1] < *next - tap))
        return tap - next[-1];
    return tap - *next;
}

/// Returns how badly the taps fit the notes if all of them were `late` seconds late. Adds a little for longer delays,
/// because the shorter one is more likely if two fit equally well.
float Misfit(float late, const std::vector<float>& taps, const std::vector<float>& notes)
{
    constexpr float Unlikely = 0.02f;
    float sum = std::abs(late) * Unlikely * float(taps.size());
    for (const float tap : taps)
        sum += std::min(std::abs(DistanceOf(tap - late, notes)), Stray);
    return sum;
}

} // namespace

float TapLateness(const std::vector<float>& taps, const std::vector<float>& notes)
{
    if (notes.empty())
        return 0;
    float common = 0, least = std::numeric_limits<float>::max();
    for (int ms = -Most; ms <= Most; ms += Step) {
        const float late = float(ms) / 1000, misfit = Misfit(late, taps, notes);
        if (misfit < least) {
            least = misfit;
            common = late;
        }
    }
    float sum = 0;
    int count = 0;
    for (const float tap : taps)
        if (const float rest = DistanceOf(tap - common, notes); std::abs(rest) < Stray) {
            sum += common + rest;
            ++count;
        }
    return count ? sum / float(count) : 0;
}

} // namespace rvx
