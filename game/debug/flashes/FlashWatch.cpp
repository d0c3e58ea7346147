#include "game/debug/flashes/FlashWatch.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

FlashWatch::Cells FlashWatch::CellsOf(const Bitmap& picture)
{
    Cells cells{};
    std::array<int, size_t(Columns * Rows)> pixels{};
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x) {
            const size_t cell = size_t(y * Rows / picture.Height() * Columns + x * Columns / picture.Width());
            const Pixel& pixel = picture.At(x, y);
            cells[cell][0] += pixel.r;
            cells[cell][1] += pixel.g;
            cells[cell][2] += pixel.b;
            ++pixels[cell];
        }
    for (size_t i = 0; i < cells.size(); ++i)
        for (float& channel : cells[i])
            channel /= float(255 * std::max(1, pixels[i]));
    return cells;
}

/// Compares the newest picture with the one before the last `frames` others. Returns true if the cell is brighter, or
/// darker, in all pictures between them than in both. Fades and movements don't count, because their pictures lie
/// between the two.
bool FlashWatch::Flashes(size_t cell, size_t frames) const
{
    constexpr float Seen = 0.08f;
    const size_t last = seen.size() - 1;
    const auto &after = seen[last].cells[cell], &before = seen[last - frames - 1].cells[cell];
    for (size_t channel = 0; channel < 3; ++channel) {
        const auto [least, most] = std::minmax(before[channel], after[channel]);
        bool isAbove = true, isBelow = true;
        for (size_t i = last - frames; i < last; ++i) {
            isAbove = isAbove && seen[i].cells[cell][channel] > most + Seen;
            isBelow = isBelow && seen[i].cells[cell][channel] < least - Seen;
        }
        if (isAbove || isBelow)
            return true;
    }
    return false;
}

/// Returns the part of the picture that flashes. Only areas of several cells count, because the outline of a moving
/// thing may also pass over a cell within one frame.
float FlashWatch::ShareOfFlash(size_t frames) const
{
    std::array<bool, size_t(Columns * Rows)> flashes;
    for (size_t cell = 0; cell < flashes.size(); ++cell)
        flashes[cell] = Flashes(cell, frames);
    int areas = 0;
    for (int y = 1; y < Rows; ++y)
        for (int x = 1; x < Columns; ++x) {
            const auto at = [&](int left, int below) { return flashes[size_t((y - below) * Columns + x - left)]; };
            areas += at(0, 0) && at(1, 0) && at(0, 1) && at(1, 1);
        }
    return float(areas) / float(flashes.size());
}

/// Returns how much of the picture changes after the frame `from`. A flash begins and ends with a large change. So a
/// thing that appears right after a cut is no flash, nor is a spark.
float FlashWatch::ShareOfChange(size_t from) const
{
    constexpr float Seen = 0.08f;
    const Cells &before = seen[from].cells, &after = seen[from + 1].cells;
    int changed = 0;
    for (size_t cell = 0; cell < before.size(); ++cell)
        changed += !std::ranges::equal(before[cell], after[cell],
                                       [](float one, float other) { return std::abs(one - other) < Seen; });
    return float(changed) / float(before.size());
}

void FlashWatch::Look(Bitmap picture)
{
    constexpr float LeastArea = 0.02f, LeastChange = 0.15f; // shares of the picture
    Cells cells = CellsOf(picture);
    seen.push_back({std::move(picture), cells});
    ++count;
    const size_t last = seen.size() - 1;
    for (size_t frames = 1; frames <= Longest && frames + 1 <= last; ++frames) {
        const size_t before = last - frames - 1;
        const float share = ShareOfFlash(frames);
        if (share < LeastArea || std::min(ShareOfChange(before), ShareOfChange(last - 1)) < LeastChange)
            continue;
        found.push_back({count - 1 - int(frames), int(frames), share, seen[before].picture, seen[last - 1].picture,
                         seen[last].picture});
        seen.erase(seen.begin(), seen.end() - 1); // so that the flash is reported only once
        return;
    }
    if (seen.size() > Longest + 1)
        seen.pop_front();
}

} // namespace rvx
