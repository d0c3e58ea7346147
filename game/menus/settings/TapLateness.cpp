#include "game/menus/settings/TapLateness.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace rvx {

namespace {

constexpr int Most = 1000, Step = 10; // ms
constexpr float Stray = 0.1f;         ///< seconds: what lies farther from each note was meant for none

/// From the nearest note, in seconds.
float DistanceOf(float tap, const std::vector<float>& notes)
{
    const auto next = std::ranges::lower_bound(notes, tap);
    if (next == notes.end() || (next != notes.begin() && tap - next[-1] < *next - tap))
        return tap - next[-1];
    return tap - *next;
}

/// How badly the taps fit the notes if all were so late. Of two that fit as well the smaller one is likelier.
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
