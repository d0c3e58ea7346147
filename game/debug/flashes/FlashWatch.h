/// Looks at one picture after the other to find flashes: one to three frames that resemble neither those before nor
/// those after them. Players notice them. The usual cause is a screen that was closed before the next one covered it.
#pragma once

#include "engine/graphics/Bitmap.h"

#include <array>
#include <deque>
#include <string>
#include <vector>

namespace rvx {

class FlashWatch {
public:
    struct Flash {
        int frame;   ///< its first frame, counted from the first picture
        int frames;  ///< how many frames it lasted
        float share; ///< part of the picture that flashes
        engine::Bitmap before, during, after;
    };

    void Look(engine::Bitmap picture);

    std::vector<Flash> found;

private:
    static constexpr int Columns = 48, Rows = 48, Longest = 3;
    using Cells = std::array<std::array<float, 3>, size_t(Columns* Rows)>; ///< mean colours
    struct Seen {
        engine::Bitmap picture;
        Cells cells;
    };

    static Cells CellsOf(const engine::Bitmap& picture);
    bool Flashes(size_t cell, size_t frames) const;
    float ShareOfFlash(size_t frames) const;
    float ShareOfChange(size_t from) const;

    std::deque<Seen> seen; ///< the last pictures, the newest at the end
    int count = 0;
};

} // namespace rvx
