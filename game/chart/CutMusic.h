/// Recognises music that ends long before its notes do, as a broken export or upload leaves it.
#pragma once

#include "game/chart/BoxBaseData.h"

#include <algorithm>
#include <ranges>

namespace rvx {

/// A song without most of its music would soon end, and count as won. A few notes behind the music are only a slip of
/// the chart's author. Takes notes or what points to them.
template<std::ranges::sized_range Notes> bool IsMusicCut(const Notes& notes, float musicLength)
{
    constexpr auto MostLost = 20; // one in so many
    const auto isLost = [musicLength](float start) { return start >= musicLength; };
    return std::ranges::count_if(notes, isLost, &BoxBaseData::start_time) * MostLost > std::ranges::ssize(notes);
}

} // namespace rvx
