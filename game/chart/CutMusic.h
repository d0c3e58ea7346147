/// Detects music that ends long before the notes do, for example after a broken export or upload.
#pragma once

#include "game/chart/BoxBaseData.h"

#include <algorithm>
#include <ranges>

namespace rvx {

/// Returns true if more than one note in 20 starts after the end of the music. Such a song would end early and count as
/// won. Fewer notes after the end are accepted as a mistake of the chart's author. Takes notes or pointers to notes.
template<std::ranges::sized_range Notes> bool IsMusicCut(const Notes& notes, float musicLength)
{
    constexpr auto MostLost = 20; // one note in 20 may be lost
    const auto isLost = [musicLength](float start) { return start >= musicLength; };
    return std::ranges::count_if(notes, isLost, &BoxBaseData::start_time) * MostLost > std::ranges::ssize(notes);
}

} // namespace rvx
